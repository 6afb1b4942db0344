import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import PhoneField from './PhoneField.vue'

test('digits that are typed into or behind a complete number stay in sight', async () => {
  const input = mount(PhoneField, { props: { modelValue: '13800138000' } }).get('input')
  for (const typed of ['138700138000', '1380013800013900001234']) {
    await input.setValue(typed)
    await input.trigger('blur')
    expect(input.element.value).toBe(typed)
  }
})
