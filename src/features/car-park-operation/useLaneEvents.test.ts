import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { shallowRef } from 'vue'
import { store } from '@/platform/storage'
import { startServer } from '@/test/server'
import type { Reply } from '../../../server/reply'
import type { LaneDevice } from './lanes'
import { useLaneEvents } from './useLaneEvents'

const replies: ((answer: Partial<Reply>) => void)[] = []
const page = vi.hoisted(() => ({ show: () => {} }))
vi.mock('@/navigation', async (original) => ({
  ...(await original<object>()),
  onShow: (show: () => void) => (page.show = show),
  onHide: () => {},
}))

const lane = shallowRef<LaneDevice>({})
const isHeld = vi.fn(() => false)
let feed!: ReturnType<typeof useLaneEvents>
let app: ReturnType<typeof mount>

beforeEach(() => {
  vi.useFakeTimers()
  replies.length = 0
  startServer().answer('', () => new Promise((reply) => replies.push(reply)))
  store('userInfo', { currentCommunity: { id: '201', name: '枫林小区' } })
  lane.value = { id: '1' }
  app = mount({ setup: () => ((feed = useLaneEvents(lane, isHeld)), () => null) })
})
afterEach(() => {
  app.unmount()
  vi.useRealTimers()
})

const settle = () => vi.advanceTimersByTimeAsync(0)
async function reply(at: number, ...times: string[]) {
  await settle()
  replies[at]!({ code: 0, data: { list: times.map((eventTime) => ({ eventTime })) } })
  await settle()
}
const times = () => feed.events.value?.map(({ eventTime }) => eventTime)

test('the list shows the selected lane’s latest answer, with the newest event first', async () => {
  void feed.read()
  void feed.read()
  await reply(1, '08:01', '08:02')
  await reply(0, '08:00')
  expect(times()).toEqual(['08:02', '08:01'])

  void feed.read()
  lane.value = { id: '2' }
  await settle()
  await reply(2, '08:03')
  expect(times()).toBeUndefined()
  await reply(3, '07:00')
  expect(times()).toEqual(['07:00'])
})

test('the events don’t change while the user reads them, or when the server refuses a request', async () => {
  page.show()
  await vi.advanceTimersByTimeAsync(1000)
  await reply(0, '08:00')
  isHeld.mockReturnValueOnce(true)
  await vi.advanceTimersByTimeAsync(1000)
  expect(replies).toHaveLength(1)
  isHeld.mockReturnValueOnce(false).mockReturnValueOnce(true)
  await vi.advanceTimersByTimeAsync(1000)
  await reply(1, '08:01')
  expect(times()).toEqual(['08:00'])
  await vi.advanceTimersByTimeAsync(1000)
  replies[2]!({ code: 1, msg: '维护中' })
  await settle()
  expect([times(), feed.failure.value]).toEqual([['08:00'], '维护中'])
})

test('staff who return to the page can’t let a car through until the events are up to date', async () => {
  page.show()
  await vi.advanceTimersByTimeAsync(1000)
  await reply(0, '08:00')
  expect(feed.isCurrent.value).toBe(true)
  page.show()
  await vi.advanceTimersByTimeAsync(1000)
  expect(feed.isCurrent.value).toBe(false)
  await reply(1, '08:01')
  expect([times(), feed.isCurrent.value]).toEqual([['08:01'], true])
})

test('the page keeps asking while an answer is late, with at most two requests at a time', async () => {
  page.show()
  await vi.advanceTimersByTimeAsync(9000)
  expect(replies).toHaveLength(2)
  await reply(1, '08:00')
  await vi.advanceTimersByTimeAsync(1000)
  expect(replies).toHaveLength(3)
  lane.value = { id: '2' }
  await vi.advanceTimersByTimeAsync(1000)
  expect(replies).toHaveLength(5)
})
