import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import AmountField, { amountText } from './AmountField.vue'

test.each([
  ['12.345', '12.34'],
  ['1.2.3', '1.23'],
  ['.5', '0.5'],
  ['.', ''],
  ['007', '7'],
  ['0,5', '0.5'],
  ['1,250.00', '1250.00'],
  ['1.250,00', '1250.00'],
  ['1,250', '1250'],
  ['200,00 元', '200.00'],
  ['12。505', '12.50'],
  ['100.', '100'],
  ['-3元', '3'],
])('the text “%s” is the amount “%s”', (typed, amount) => expect(amountText(typed)).toBe(amount))

test('a negative amount stays negative whichever dash the user types', async () => {
  const field = mount(AmountField, { props: { label: '', modelValue: '', signed: true } })
  await field.get('input').setValue('—1,000')
  expect(field.emitted('update:modelValue')!.at(-1)).toEqual(['-1000'])
})
