import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { setLocale } from '@/locale'
import SearchBar from './SearchBar.vue'

function show(live = false) {
  const bar = mount(SearchBar, {
    props: {
      live,
      modelValue: '',
      'onUpdate:modelValue': (modelValue: string) => bar.setProps({ modelValue }),
    },
  })
  return { input: bar.find('input'), sought: () => bar.props('modelValue') }
}

test('who pauses between two names keeps the blank between them', async () => {
  const { input, sought } = show()
  await input.setValue('Ada ')
  await vi.waitFor(() => expect(sought()).toBe('Ada'), 5000)
  await nextTick()
  expect(input.element.value).toBe('Ada ')
})

test('a phone number that was copied with blanks is sought without them', async () => {
  const { input, sought } = show(true)
  await input.setValue('+86 138 0013 8000')
  expect(sought()).toBe('13800138000')
})

test.each([
  ['en-US', 'lob'],
  ['zh-CN', ''],
])('in %s a word that the keyboard still composes seeks "%s"', async (locale, found) => {
  await setLocale(locale)
  const { input, sought } = show(true)
  await input.trigger('compositionstart')
  input.element.value = 'lob'
  await input.trigger('input')
  expect(sought()).toBe(found)
})
