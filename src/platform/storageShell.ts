import { KeychainAccess, SecureStorage } from '@aparajita/capacitor-secure-storage'
import { Preferences } from '@capacitor/preferences'
import { gcm } from '@noble/ciphers/aes.js'
import { base64, bytes, utf8 } from './bytes'
import { $showErrorLog } from './log'
import { phoneSystem } from './shell'
import { wait } from './wait'

const keyName = 'store-key'

/** Uses a new nonce each time and puts it before the ciphertext. */
export function sealText(key: Uint8Array, text: string) {
  const nonce = crypto.getRandomValues(new Uint8Array(12))
  const sealed = gcm(key, nonce).encrypt(bytes.fromUtf8(text))
  return base64(bytes.join(nonce, sealed))
}

export function openSealed(key: Uint8Array, sealed: string) {
  const all = bytes.fromBase64(sealed)
  return utf8(gcm(key, all.subarray(0, 12)).decrypt(all.subarray(12)))
}

/** An iPhone's key store accepts such an entry only while the phone is unlocked. */
const isUnlocked = () =>
  SecureStorage.set('probe', '', false, false, KeychainAccess.whenUnlocked).then(
    () => true,
    () => false,
  )

/** Other phones' key stores fail for a moment or for ever, so give up after a few attempts. */
const tries = phoneSystem === 'ios' ? Infinity : 6

/**
 * A push message may start the app while the iPhone is locked. The key can't be read then, which looks the same as if
 * there were none. A new key would make all records unreadable, so wait until the phone is unlocked.
 */
async function storeKey() {
  // Some Android phones lose the key that protects the entry, and can never read it again.
  const read = () => SecureStorage.getItem(keyName).catch(() => null)
  let storedKey = await read()
  if (!storedKey) {
    for (let left = tries; left && !(await isUnlocked()); left--) await wait(500)
    storedKey = await read()
  }
  if (storedKey) return bytes.fromBase64(storedKey)
  const key = crypto.getRandomValues(new Uint8Array(32))
  await SecureStorage.setDefaultKeychainAccess(KeychainAccess.afterFirstUnlockThisDeviceOnly)
  // If this fails, the records are lost at the next start, but the user can open doors now.
  await SecureStorage.setItem(keyName, base64(key)).catch((error) =>
    $showErrorLog('key not kept', String(error)),
  )
  return key
}

/** Reads all stored records into `texts`. Returns a function that saves what `texts` has under a key. */
export async function openShellStore(texts: Map<string, string>) {
  const key = await storeKey()
  const { keys } = await Preferences.keys()
  await Promise.all(
    keys.map(async (name) => {
      const { value } = await Preferences.get({ key: name })
      try {
        if (value) texts.set(name, openSealed(key, value))
      } catch {
        // The record comes from a backup of another phone, which has the key.
        await Preferences.remove({ key: name })
      }
    }),
  )

  const waiting = new Set<string>()
  let last = Promise.resolve()
  async function save(name: string) {
    waiting.delete(name)
    const text = texts.get(name)
    if (text === undefined) await Preferences.remove({ key: name })
    else await Preferences.set({ key: name, value: sealText(key, text) })
  }
  return (name: string) => {
    // The app often changes a record several times in a row, and a slow phone takes long to encrypt it.
    if (waiting.has(name)) return
    waiting.add(name)
    last = last.then(() => save(name)).catch((error) => $showErrorLog('storage', String(error)))
  }
}
