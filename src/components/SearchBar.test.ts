import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setLocale } from '@/locale'
import SearchBar from './SearchBar.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())
const pause = () => vi.advanceTimersByTimeAsync(600)

function show(noDelay = false) {
  const bar = mount(SearchBar, {
    props: {
      noDelay,
      modelValue: '',
      'onUpdate:modelValue': (modelValue: string) => bar.setProps({ modelValue }),
    },
  })
  return { bar, input: bar.find('input'), sought: () => bar.props('modelValue') }
}

test('the search ignores a trailing space, but the box keeps it for the next word', async () => {
  const { input, sought } = show()
  await input.setValue('Ada ')
  await pause()
  expect([sought(), input.element.value]).toEqual(['Ada', 'Ada '])
})

test('searches for a pasted phone number without its spaces and country code', async () => {
  const { input, sought } = show(true)
  await input.setValue('+86 138 0013 8000')
  await pause()
  expect(sought()).toBe('13800138000')
})

test.each([
  ['en-US', 'lob'],
  ['zh-CN', ''],
])('in %s, a word that the keyboard is still composing searches for "%s"', async (locale, found) => {
  await setLocale(locale)
  const { input, sought } = show(true)
  await input.trigger('compositionstart')
  input.element.value = 'lob'
  await input.trigger('input')
  await pause()
  expect(sought()).toBe(found)
})

test('a mouse click on the cross clears the search', async () => {
  const { bar, input, sought } = show()
  await input.setValue('Ada')
  await pause()
  await bar.get('.van-field__clear').trigger('click')
  await pause()
  expect([sought(), input.element.value]).toEqual(['', ''])
})

test('the search waits until a tap has ended, so that no row moves under the finger', async () => {
  const { input, sought } = show(true)
  await input.setValue('B')
  window.dispatchEvent(new Event('pointerdown'))
  await pause()
  expect(sought()).toBe('')
  window.dispatchEvent(new Event('click'))
  await pause()
  expect(sought()).toBe('B')
})
