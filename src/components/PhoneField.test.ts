import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import PhoneField from './PhoneField.vue'

test('a number that is typed behind the present one replaces it, and the field shows every digit until then', async () => {
  const input = mount(PhoneField, { props: { modelValue: '13800138000' } }).get('input')
  for (const digit of '1390000123') await input.setValue(input.element.value + digit)
  expect(input.element.value).toBe('138001380001390000123')
  await input.setValue(`${input.element.value}4`)
  expect(input.element.value).toBe('13900001234')
})

test('a stray digit behind a number goes once the user leaves the field', async () => {
  const input = mount(PhoneField, { props: { modelValue: '13800138000' } }).get('input')
  await input.setValue('138001380009')
  await input.trigger('blur')
  expect(input.element.value).toBe('13800138000')
})

test('a number that is pasted beside the present one replaces it', async () => {
  const input = mount(PhoneField, { props: { modelValue: '13800138000' } }).get('input')
  await input.setValue('13800138000+86 139 0000 1234')
  expect(input.element.value).toBe('13900001234')
})

test('takes the number out of a pasted message, but not out of an e-mail address or several numbers', async () => {
  const input = mount(PhoneField, { props: { modelValue: '' } }).get('input')
  for (const [pasted, shown] of [
    ['王阿姨 139-0000-1234', '13900001234'],
    ['１３９００００１２３４（外婆）', '13900001234'],
    ['a13900001234@example.com', 'a13900001234@example.com'],
    ['a13900001234', 'a13900001234'],
    ['13900001234/', '13900001234/'],
    ['0755-12345678转801', '0755-12345678转801'],
  ]) {
    await input.setValue(pasted)
    expect(input.element.value).toBe(shown)
  }
})
