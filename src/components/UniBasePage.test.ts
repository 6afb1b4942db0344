import { flushPromises, mount } from '@vue/test-utils'
import { defineComponent, h } from 'vue'
import { afterEach, expect, test, vi } from 'vitest'
import { stack } from '@/navigation'
import type { SystemInformation } from '@/platform/system'
import { rebuildAppInfo } from '@/records'
import { openAsPage } from '@/test/page'
import UniBasePage from './UniBasePage.vue'
import UniToast from './UniToast.vue'

afterEach(() => void vi.useRealTimers())

const page = defineComponent(() => () => h(UniBasePage, () => 'content'))

test.each([
  ['android', [10, 300], [61, 350], 1],
  ['android', [11, 300], [200, 300], 2],
  ['android', [5, 300], [55, 300], 2],
  ['android', [5, 300], [300, 351], 2],
  ['ios', [5, 300], [200, 300], 2],
])('%s: a swipe from %j to %j leaves %i pages', async (platform, from, to, left) => {
  rebuildAppInfo({ platform, system: platform, appVersion: '1' } as SystemInformation)
  const wrapper = (await openAsPage(page)).get('.uni-base-page')
  const at = ([clientX, clientY]: number[]) => ({ changedTouches: [{ clientX, clientY }] })
  await wrapper.trigger('touchstart', at(from))
  await wrapper.trigger('touchend', at(to))
  await flushPromises()
  expect(stack).toHaveLength(left)
})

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
