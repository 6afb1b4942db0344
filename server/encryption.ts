import { createCipheriv, createDecipheriv } from 'node:crypto'
import settings from '../settings.sample.json' with { type: 'json' }

const { encryptedKey, encryptedIV } = settings

export function encrypt(text: string) {
  const cipher = createCipheriv('aes-256-cbc', encryptedKey, encryptedIV)
  return cipher.update(text, 'utf8', 'base64') + cipher.final('base64')
}

/** Decrypts a field. Older apps send plain text, which is returned unchanged. */
export function decrypt(field = '') {
  try {
    const decipher = createDecipheriv('aes-256-cbc', encryptedKey, encryptedIV)
    return decipher.update(field, 'base64', 'utf8') + decipher.final('utf8')
  } catch {
    return field
  }
}
