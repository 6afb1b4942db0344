import { expect, test } from 'vitest'
import { withoutBlanksUpTo, plainPhone, withPoints } from './typedNumbers'

test('accepts numbers that users type with spaces, dashes or full-width characters', () => {
  const mobile = [
    '138 0013 8000',
    '138-0013-8000',
    '+86 138 0013 8000',
    '008613800138000',
    '\u202D13800138000\u202C',
    '１３８００１３８０００',
  ]
  expect(mobile.map(plainPhone)).toEqual(mobile.map(() => '13800138000'))
  const others = ['0755-2600 1234-802', '+44 7700 900123', '138****8000', 'lin-wei@example.com']
  expect(others.map(plainPhone)).toEqual([
    '0755-26001234-802',
    '+447700900123',
    '138****8000',
    'lin-wei@example.com',
  ])
  expect(withoutBlanksUpTo(18)('440301 19900101 123X')).toBe('44030119900101123X')
  expect(withoutBlanksUpTo(20)('A123456（3）')).toBe('A123456(3)')
  expect(['1,5', '1，5', '1。5'].map(withPoints)).toEqual(['1.5', '1.5', '1.5'])
})
