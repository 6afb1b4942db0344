import { expect, test } from 'vitest'
import { amountText } from './AmountField.vue'

test.each([
  ['12.345', '12.34'],
  ['1.2.3', '1.23'],
  ['.5', '0.5'],
  ['.', ''],
  ['007', '7'],
  ['0,5', '0.5'],
  ['1,250.00', '1250.00'],
  ['1,250', '1250'],
  ['-3元', '3'],
])('“%s” is the amount %s', (typed, amount) => expect(amountText(typed)).toBe(amount))
