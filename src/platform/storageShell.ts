import { KeychainAccess, SecureStorage } from '@aparajita/capacitor-secure-storage'
import { Preferences } from '@capacitor/preferences'
import { gcm } from '@noble/ciphers/aes.js'
import { base64, bytes, utf8 } from './bytes'
import { $showErrorLog } from './log'
import { phoneSystem } from './shell'

const keyName = 'store-key'

/** Each sealing takes a new nonce, which stands in front of the cipher text. */
export function sealText(key: Uint8Array, text: string) {
  const nonce = crypto.getRandomValues(new Uint8Array(12))
  const sealed = gcm(key, nonce).encrypt(bytes.fromUtf8(text))
  return base64(bytes.join(nonce, sealed))
}

export function openSealed(key: Uint8Array, sealed: string) {
  const all = bytes.fromBase64(sealed)
  return utf8(gcm(key, all.subarray(0, 12)).decrypt(all.subarray(12)))
}

/** An iPhone's key store takes such an entry only while the phone is unlocked. */
const isUnlocked = () =>
  SecureStorage.set('probe', '', false, false, KeychainAccess.whenUnlocked).then(
    () => true,
    () => false,
  )

/** How often others are asked: they fail for a moment, or for ever. */
const tries = phoneSystem === 'ios' ? Infinity : 6

/**
 * A push message may wake the app on a locked iPhone, which says the same of a key that it can't read yet as of one
 * that isn't there. A new key in its place would make every record unreadable, so the app waits for the user.
 */
async function storeKey() {
  // Some Android phones lose what they had sealed an entry with, and then fail to read it for ever.
  const read = () => SecureStorage.getItem(keyName).catch(() => null)
  let kept = await read()
  if (!kept) {
    for (let left = tries; left && !(await isUnlocked()); left--)
      await new Promise((resolve) => setTimeout(resolve, 500))
    kept = await read()
  }
  if (kept) return bytes.fromBase64(kept)
  const key = crypto.getRandomValues(new Uint8Array(32))
  await SecureStorage.setDefaultKeychainAccess(KeychainAccess.afterFirstUnlockThisDeviceOnly)
  // Without it the next start begins anew, but the doors open now.
  await SecureStorage.setItem(keyName, base64(key)).catch((error) =>
    $showErrorLog('key not kept', String(error)),
  )
  return key
}

/** Reads every kept record into `texts`; afterwards writes follow in the order in which they were made. */
export async function openShellStore(texts: Map<string, string>) {
  const key = await storeKey()
  const { keys } = await Preferences.keys()
  await Promise.all(
    keys.map(async (name) => {
      const { value } = await Preferences.get({ key: name })
      try {
        if (value) texts.set(name, openSealed(key, value))
      } catch {
        // Restored from another phone's backup: that phone has the key.
        await Preferences.remove({ key: name })
      }
    }),
  )
  let last: Promise<unknown> = Promise.resolve()
  const next = (step: () => Promise<void>) => {
    last = last.then(step).catch((error) => $showErrorLog('storage', String(error)))
  }
  return {
    write: (name: string, text: string) =>
      next(() => Preferences.set({ key: name, value: sealText(key, text) })),
    remove: (name: string) => next(() => Preferences.remove({ key: name })),
  }
}
