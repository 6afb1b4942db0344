import { expect, test } from 'vitest'
import { sexCode, sexOf } from './profile'

test.each([
  [0, 0, '男'],
  [0, 1, '女'],
  [1, 1, '男'],
  [1, 2, '女'],
  // The user chose this before the identity was verified.
  [1, 0, '男'],
  [1, null, ''],
  [0, -1, ''],
])('with verification status %s, the sex code %s means "%s"', (verifyStatus, sex, name) => {
  const profile = { verifyStatus, sex }
  expect(sexOf(profile)).toBe(name)
  if (name) expect(sexOf({ ...profile, sex: sexCode(profile, name === '男' ? 0 : 1) })).toBe(name)
})
