import { createCipheriv, createDecipheriv } from 'node:crypto'
import settings from '../settings.sample.json' with { type: 'json' }

const { encryptedKey, encryptedIV } = settings

export function encipher(text: string) {
  const cipher = createCipheriv('aes-256-cbc', encryptedKey, encryptedIV)
  return cipher.update(text, 'utf8', 'base64') + cipher.final('base64')
}

/** Decrypts a field. Older apps send plain text, which is returned unchanged. */
export function decipher(field = '') {
  try {
    const decipherer = createDecipheriv('aes-256-cbc', encryptedKey, encryptedIV)
    return decipherer.update(field, 'base64', 'utf8') + decipherer.final('utf8')
  } catch {
    return field
  }
}
