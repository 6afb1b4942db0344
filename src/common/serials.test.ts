import { expect, test } from 'vitest'
import { serialIn } from './serials'

test.each([
  '1700-0000-09',
  '１７００ 0000 09',
  '序列号: 1700 0000 09',
  '设备1700000009，装在3栋',
  'SN 1700000009, block 3',
])('finds the serial in "%s"', (typed) => expect(serialIn(typed)).toBe('1700000009'))
