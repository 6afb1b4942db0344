// The record store: JSON records by key, read and written synchronously. Inside the shell they are encrypted with a key
// from the phone's key store. A browser has no key store, so they lie readable in its local storage.
import { $showErrorLog } from './log'
import { inShell } from './shell'

/** The types of the records that several files use, by key: `src/records/lifetime.ts` adds them. */
// oxlint-disable-next-line typescript/no-empty-object-type
export interface StoredRecords {}

const prefix = 'hestrel.'
const texts = new Map<string, string>()
/** Saves what `texts` now has under the key. */
let save: (key: string) => void

let tabSyncRule = (_key: string, text: string | null) => text
/**
 * Sets a rule for records that another tab changes or, with null, removes: it returns what this tab uses instead. While
 * it runs, the previous record can still be read.
 */
export const setTabSyncRule = (rule: typeof tabSyncRule) => void (tabSyncRule = rule)

/** Must finish before the first record is read. */
export async function openStore() {
  save = inShell ? await (await import('./storageShell')).openShellStore(texts) : openBrowserStore()
}

/** Null if the user doesn't let pages store anything: the records then last until the page is closed. */
function browserStorage(): Storage | null {
  try {
    return localStorage
  } catch {
    return null
  }
}

function openBrowserStore(): typeof save {
  const storage = browserStorage()
  for (const [key, text] of Object.entries<string>({ ...storage }))
    if (key.startsWith(prefix)) texts.set(key.slice(prefix.length), text)
  // Another tab has changed a record, for example by signing in or out.
  window.addEventListener('storage', ({ key, newValue }) => {
    if (!key?.startsWith(prefix)) return
    const name = key.slice(prefix.length)
    const text = tabSyncRule(name, newValue)
    if (text === null) texts.delete(name)
    else texts.set(name, text)
  })
  // Safari doesn't report these changes to a page that it keeps for the back button, which may show a former user's data.
  window.addEventListener('pageshow', ({ persisted }) => {
    const isOutdated = storage && storage.getItem(`${prefix}userInfo`) !== (texts.get('userInfo') ?? null)
    if (persisted && isOutdated) location.reload()
  })
  return (key) => {
    const text = texts.get(key)
    if (text === undefined) storage?.removeItem(prefix + key)
    else storage?.setItem(prefix + key, text)
  }
}

/** A copy of the record under the key, or undefined. */
export function readStored<Key extends keyof StoredRecords>(key: Key): StoredRecords[Key] | undefined
export function readStored<T>(key: string): T | undefined
export function readStored(key: string): unknown {
  const text = texts.get(key)
  return text === undefined ? undefined : JSON.parse(text)
}

const parsed = new Map<string, { text: string; value: unknown }>()

/** The record itself, which callers must not change. It is parsed only once, since every row of a list may read it. */
export function seeStored<Key extends keyof StoredRecords>(
  key: Key,
): Readonly<StoredRecords[Key]> | undefined {
  const text = texts.get(key)
  if (text === undefined) return undefined
  if (parsed.get(key)?.text !== text) parsed.set(key, { text, value: JSON.parse(text) })
  return parsed.get(key)!.value as StoredRecords[Key]
}

/** If the phone has no room for the record, it lasts until the app is closed. */
export function store<Key extends string>(
  key: Key,
  value: Key extends keyof StoredRecords ? StoredRecords[Key] | undefined : unknown,
) {
  const text = JSON.stringify(value)
  if (text === undefined) return removeStored(key)
  texts.set(key, text)
  try {
    save(key)
  } catch (error) {
    $showErrorLog('storage full', { key, error: String(error) })
  }
}

export function removeStored(...keys: string[]) {
  for (const key of keys) if (texts.delete(key)) save(key)
}

export const storedKeys = () => [...texts.keys()]
