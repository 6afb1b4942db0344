import { createCipheriv } from 'node:crypto'
import { expect, test } from 'vitest'
import { uniEnvConfigParams } from '@/settings'
import { decrypted, encrypted, isVersionAtLeast } from './encryption'

const { encryptedKey, encryptedIV } = uniEnvConfigParams

test.each(['13800000001', 'xiaoyu@hestrel.example', '密码Hestrel.1', '', '0123456789abcdef'])(
  'the app encrypts %j as the server does, and decrypts the server’s text',
  (text) => {
    const server = createCipheriv('aes-256-cbc', encryptedKey, encryptedIV)
    const value = server.update(text, 'utf8', 'base64') + server.final('base64')
    expect(encrypted(text)).toBe(value)
    expect(decrypted(value)).toBe(text)
  },
)

test.each(['not Base64!', 'AAAA', 'AAAAAAAAAAAAAAAAAAAAAA=='])('refuses to decrypt %s', (value) => {
  expect(() => decrypted(value)).toThrow()
})

test.each([
  ['10.0.0', '4.3.124', true],
  ['5.10.0', '5.9.9', true],
  ['4.3.124', '4.3.124', true],
  ['5.2.0.1', '5.2', true],
  ['4.3.123', '4.3.124', false],
  ['4.3', '4.3.1', false],
])('version %s is at least %s: %s', (version, threshold, reached) => {
  expect(isVersionAtLeast(version, threshold)).toBe(reached)
})
