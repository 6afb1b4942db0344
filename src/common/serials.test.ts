import { expect, test } from 'vitest'
import { serialIn } from './serials'

test.each(['1700-0000-09', '1700.0000.09', '１７００ 0000 09', '序列号: 1700 0000 09'])(
  'takes all digits of "%s"',
  (typed) => expect(serialIn(typed)).toBe('1700000009'),
)
