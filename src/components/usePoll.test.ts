import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { usePoll } from './usePoll'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const look = vi.fn<() => unknown>()
function begin(limits?: Parameters<typeof usePoll>[1]) {
  look.mockReset()
  let poll!: ReturnType<typeof usePoll>
  const page = mount({ setup: () => ((poll = usePoll(look, limits)), () => null) })
  poll.start(1000)
  return { ...poll, page }
}

test.each([
  ['a count', { count: 2 }, 2],
  ['a time', { lasts: 3500 }, 3],
  ['nothing', undefined, 10],
])('%s limits how often it looks', async (_, limits, times) => {
  begin(limits)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(look).toHaveBeenCalledTimes(times)
})

test('it ends when it has found something, and with the page', async () => {
  begin()
  look.mockReturnValueOnce(false).mockReturnValue(true)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(look).toHaveBeenCalledTimes(2)

  const { page, start } = begin()
  await vi.advanceTimersByTimeAsync(1500)
  page.unmount()
  start(1000)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(look).toHaveBeenCalledTimes(1)
})

test('it waits also for longer than a timer can', async () => {
  const { start } = begin()
  start(30 * 24 * 3600_000)
  await vi.advanceTimersByTimeAsync(1000)
  expect(look).not.toHaveBeenCalled()
})
