// The store: whole records by key, read and written at once. Inside the shell the phone keeps them encrypted
// under a key from its own key store; a browser has no such place, so there they lie in its local storage.
import { $showErrorLog } from './log'
import { inShell } from './shell'

interface Keeper {
  write(key: string, text: string): void
  remove(key: string): void
}

const prefix = 'hestrel.'
const texts = new Map<string, string>()
let keeper: Keeper

let adopt = (_key: string, text: string | null) => text
/** Says what a record becomes that another tab changes or, with null, removes. The one before can still be read. */
export const adoptBy = (rule: typeof adopt) => void (adopt = rule)

/** Must have ended before the first record is read. */
export async function openStore() {
  keeper = inShell ? await (await import('./storageShell')).openShellStore(texts) : openBrowserStore()
}

/** Nothing where the user lets no page keep anything: the records last as long as this one. */
function browserStorage(): Storage | null {
  try {
    return localStorage
  } catch {
    return null
  }
}

function openBrowserStore(): Keeper {
  texts.clear()
  const storage = browserStorage()
  const kept = () =>
    Object.entries({ ...storage }).flatMap(([key, text]) =>
      key.startsWith(prefix) ? [[key.slice(prefix.length), text] as const] : [],
    )
  for (const [key, text] of kept()) texts.set(key, text)
  /** What lies there, as far as this tab has heard: it may have kept a record of its own instead. */
  const known = new Map(kept())
  // Another tab signed in or out.
  window.addEventListener('storage', ({ key, newValue, storageArea }) => {
    if (!storage) return
    if (key === null) {
      // The user has cleared the browser's data, and means the sign-in, too: what is still here would be written back. Where
      // nobody is signed in, it may be the server's own pages, which do so whenever they open, also inside this one.
      const isSignedIn = !!readStored<{ accessToken?: string }>('userInfo')?.accessToken
      if (storageArea === storage && isSignedIn) location.reload()
      return
    }
    if (!key.startsWith(prefix)) return
    const name = key.slice(prefix.length)
    if (newValue === null) known.delete(name)
    else known.set(name, newValue)
    const text = adopt(name, newValue)
    if (text === null) texts.delete(name)
    else texts.set(name, text)
  })
  // Safari tells nothing of it to a page that it has kept for the way back. What that shows may be a former user's, and a
  // sign-out there would leave the records of which it doesn't know.
  window.addEventListener('pageshow', ({ persisted }) => {
    if (!persisted || !storage) return
    const now = kept()
    if (now.length === known.size && now.every(([key, text]) => known.get(key) === text)) return
    document.body.replaceChildren()
    location.reload()
  })
  return {
    write(key, text) {
      storage?.setItem(prefix + key, text)
      known.set(key, text)
    },
    remove(key) {
      storage?.removeItem(prefix + key)
      known.delete(key)
    },
  }
}

/** A copy of the record under the key, or undefined. */
export function readStored<T>(key: string): T | undefined {
  const text = texts.get(key)
  return text === undefined ? undefined : (JSON.parse(text) as T)
}

const seen = new Map<string, { text: string; value: unknown }>()

/**
 * The record itself, which nobody may change. It is parsed once, however long it is: each row of a list may ask for it.
 */
export function seeStored<T>(key: string): Readonly<T> | undefined {
  const text = texts.get(key)
  if (text === undefined) return undefined
  if (seen.get(key)?.text !== text) seen.set(key, { text, value: JSON.parse(text) })
  return seen.get(key)!.value as T
}

/** Keeps the record whole. Where the phone has no room for it, this run still reads the new one. */
export function store(key: string, value: unknown) {
  const text = JSON.stringify(value)
  if (text === undefined) return removeStored(key)
  texts.set(key, text)
  try {
    keeper.write(key, text)
  } catch (error) {
    $showErrorLog('storage full', { key, error: String(error) })
  }
}

export function removeStored(...keys: string[]) {
  for (const key of keys) if (texts.delete(key)) keeper.remove(key)
}

/** Forgets all others. */
export const keepStored = (...keys: string[]) =>
  removeStored(...[...texts.keys()].filter((key) => !keys.includes(key)))
