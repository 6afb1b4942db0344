import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { usePoll } from './usePoll'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const check = vi.fn<() => unknown>()
function begin(limits?: Parameters<typeof usePoll>[1]) {
  check.mockReset()
  let poll!: ReturnType<typeof usePoll>
  const page = mount({ setup: () => ((poll = usePoll(check, limits)), () => null) })
  poll.start(1000)
  return { ...poll, page }
}

test.each([
  ['until the maximum duration', { maxDuration: 3500 }, 3],
  ['if there is no limit', undefined, 10],
])('keeps polling %s', async (_, limits, times) => {
  begin(limits)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(check).toHaveBeenCalledTimes(times)
})

test('polling ends when it has found something or the page has closed, and can’t restart then', async () => {
  begin()
  check.mockReturnValueOnce(false).mockReturnValue(true)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(check).toHaveBeenCalledTimes(2)

  const { page, start } = begin()
  await vi.advanceTimersByTimeAsync(1500)
  page.unmount()
  await vi.advanceTimersByTimeAsync(10_000)
  start(1000)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(check).toHaveBeenCalledTimes(1)
})

test('an interval longer than a timer allows doesn’t poll at once', async () => {
  const { start } = begin()
  start(30 * 24 * 3600_000)
  await vi.advanceTimersByTimeAsync(1000)
  expect(check).not.toHaveBeenCalled()
})
