import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import PhoneField from './PhoneField.vue'

test('a complete phone number ignores a further digit, wherever the user types it', async () => {
  const input = mount(PhoneField, { props: { modelValue: '13800138000' } }).get('input')
  for (const typed of ['138001380009', '138700138000']) {
    await input.setValue(typed)
    expect(input.element.value).toBe('13800138000')
  }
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
