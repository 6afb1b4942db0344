import { mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import UniToast from './UniToast.vue'

afterEach(() => void vi.useRealTimers())

test('a second toast starts the time anew', async () => {
  vi.useFakeTimers()
  const toast = mount(UniToast)
  toast.vm.show({ title: 'first' })
  await vi.advanceTimersByTimeAsync(1500)
  toast.vm.show({ title: 'second', content: 'only with a picture' })
  await vi.advanceTimersByTimeAsync(1900)
  expect(toast.text()).toBe('second')
  await vi.advanceTimersByTimeAsync(200)
  expect(toast.text()).toBe('')
})
