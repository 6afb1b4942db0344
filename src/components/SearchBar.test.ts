import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { setLocale } from '@/locale'
import SearchBar from './SearchBar.vue'

test('who pauses between two names keeps the blank between them', async () => {
  const bar = mount(SearchBar, {
    props: { modelValue: '', 'onUpdate:modelValue': (modelValue: string) => bar.setProps({ modelValue }) },
  })
  const input = bar.find('input')
  await input.setValue('Ada ')
  await vi.waitFor(() => expect(bar.props('modelValue')).toBe('Ada'), 5000)
  await nextTick()
  expect(input.element.value).toBe('Ada ')
})

test.each([
  ['en-US', 'lob'],
  ['zh-CN', ''],
])('in %s a word that the keyboard still composes seeks "%s"', async (locale, sought) => {
  await setLocale(locale)
  const bar = mount(SearchBar, {
    props: {
      live: true,
      modelValue: '',
      'onUpdate:modelValue': (modelValue: string) => bar.setProps({ modelValue }),
    },
  })
  const input = bar.find('input')
  await input.trigger('compositionstart')
  input.element.value = 'lob'
  await input.trigger('input')
  expect(bar.props('modelValue')).toBe(sought)
})
