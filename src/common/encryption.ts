// Encrypts and decrypts single fields for the server.
import { cbc } from '@noble/ciphers/aes.js'
import { base64, bytes, utf8 } from '@/platform/bytes'
import { uniEnvConfigParams } from '@/settings'

function cipher() {
  const { encryptedKey, encryptedIV } = uniEnvConfigParams
  return cbc(bytes.fromUtf8(encryptedKey), bytes.fromUtf8(encryptedIV))
}

export const encrypted = (text: string) => base64(cipher().encrypt(bytes.fromUtf8(text)))

/** Throws if the value wasn't encrypted with this deployment's key. */
export const decrypted = (value: string) => utf8(cipher().decrypt(bytes.fromBase64(value)))

/** Compares app versions such as "5.2.194": the server expects some fields encrypted from a certain one on. */
export const isVersionAtLeast = (version: string, threshold: string) =>
  version.localeCompare(threshold, 'en', { numeric: true }) >= 0
