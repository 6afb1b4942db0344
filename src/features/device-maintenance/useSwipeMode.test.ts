import { expect, test, vi } from 'vitest'
import { useSwipeMode } from './useSwipeMode'

const page = vi.hoisted(() => ({ hide: () => {}, show: () => {}, tell: vi.fn() }))
vi.mock('@/navigation', () => ({
  $showToast: page.tell,
  onShow: (show: () => void) => (page.show = show),
  onHide: (hide: () => void) => (page.hide = hide),
}))

test('leaving the page ends the swipe mode; if that fails, the user can end it on the next visit', async () => {
  vi.useFakeTimers()
  const codes = [0, -107, -107, 0]
  const device = vi.fn(async () => ({ errorCode: codes.shift() ?? -106, data: undefined }))
  const texts = { endMessage: 'over', failMessage: () => 'still on' }
  const openPage = () => useSwipeMode({ name: 'adds 1', enter: device, exit: device, ...texts })

  const first = openPage()
  await first.begin()
  const { show } = page
  page.hide()
  await vi.advanceTimersByTimeAsync(1000)
  expect(openPage().isOn.value).toBe(true)
  await vi.advanceTimersByTimeAsync(30_000)
  expect(device).toHaveBeenCalledTimes(4)
  show()
  expect(page.tell.mock.calls).toEqual([['over']])

  // The device answers too late, and is out of reach from then on.
  codes.push(48)
  const second = openPage()
  expect(second.isOn.value).toBe(false)
  await second.begin()
  page.hide()
  await vi.advanceTimersByTimeAsync(30_000)
  expect(openPage().isOn.value).toBe(true)
  expect(page.tell).toHaveBeenLastCalledWith('still on')
  vi.useRealTimers()
})
