import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { shallowRef } from 'vue'
import { store } from '@/platform/storage'
import type { LaneDevice } from './lanes'
import { useLaneEvents } from './useLaneEvents'

type Reply = (events: { eventTime: string; parkEventType?: number }[] | string) => void
const server = vi.hoisted(() => ({ replies: [] as Reply[], show: () => {} }))
vi.mock('@/navigation', async (original) => ({
  ...(await original<object>()),
  onShow: (show: () => void) => (server.show = show),
  onHide: () => {},
}))
vi.mock('@/request', async (original) => ({
  ...(await original<object>()),
  load: () =>
    new Promise((resolve) =>
      server.replies.push((given) =>
        resolve(typeof given === 'string' ? { code: 1, msg: given } : { code: 0, data: { list: given } }),
      ),
    ),
}))

const lane = shallowRef<LaneDevice>({})
const isHeld = vi.fn(() => false)
let feed!: ReturnType<typeof useLaneEvents>
let page: ReturnType<typeof mount>

beforeEach(() => {
  vi.useFakeTimers()
  server.replies.length = 0
  store('userInfo', { currentCommunity: { id: '201', name: '枫林小区' } })
  lane.value = { id: '1' }
  page = mount({ setup: () => ((feed = useLaneEvents(lane, isHeld)), () => null) })
})
afterEach(() => {
  page.unmount()
  vi.useRealTimers()
})

const settle = () => vi.advanceTimersByTimeAsync(0)
const times = () => feed.events.value?.map(({ eventTime }) => eventTime)

test('the list shows the selected lane’s latest answer, with the newest event first', async () => {
  void feed.read()
  void feed.read()
  server.replies[1]!([{ eventTime: '08:01' }, { eventTime: '08:02' }])
  await settle()
  server.replies[0]!([{ eventTime: '08:00' }])
  await settle()
  expect(times()).toEqual(['08:02', '08:01'])

  void feed.read()
  lane.value = { id: '2' }
  await settle()
  server.replies[2]!([{ eventTime: '08:03' }])
  await settle()
  expect(times()).toBeUndefined()
  server.replies[3]!([{ eventTime: '07:00' }])
  await settle()
  expect(times()).toEqual(['07:00'])
})

test('the events don’t change while the user reads them, or when the server refuses a request', async () => {
  server.show()
  await vi.advanceTimersByTimeAsync(1000)
  server.replies[0]!([{ eventTime: '08:00' }])
  await settle()
  isHeld.mockReturnValueOnce(true)
  await vi.advanceTimersByTimeAsync(1000)
  expect(server.replies).toHaveLength(1)
  isHeld.mockReturnValueOnce(false).mockReturnValueOnce(true)
  await vi.advanceTimersByTimeAsync(1000)
  server.replies[1]!([{ eventTime: '08:01' }])
  await settle()
  expect(times()).toEqual(['08:00'])
  await vi.advanceTimersByTimeAsync(1000)
  server.replies[2]!('维护中')
  await settle()
  expect([times(), feed.failure.value]).toEqual([['08:00'], '维护中'])
})

test('staff who return to the page can’t let a car through until the events are up to date', async () => {
  server.show()
  await vi.advanceTimersByTimeAsync(1000)
  server.replies[0]!([{ eventTime: '08:00' }])
  await settle()
  expect(feed.isCurrent.value).toBe(true)
  server.show()
  await vi.advanceTimersByTimeAsync(1000)
  expect(feed.isCurrent.value).toBe(false)
  server.replies[1]!([{ eventTime: '08:01' }])
  await settle()
  expect([times(), feed.isCurrent.value]).toEqual([['08:01'], true])
})

test('the page keeps asking while an answer is late, with at most two requests at a time', async () => {
  server.show()
  await vi.advanceTimersByTimeAsync(9000)
  expect(server.replies).toHaveLength(2)
  server.replies[1]!([{ eventTime: '08:00' }])
  await vi.advanceTimersByTimeAsync(1000)
  expect(server.replies).toHaveLength(3)
  lane.value = { id: '2' }
  await vi.advanceTimersByTimeAsync(1000)
  expect(server.replies).toHaveLength(5)
})
