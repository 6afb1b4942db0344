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
