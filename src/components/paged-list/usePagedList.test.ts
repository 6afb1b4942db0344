import { beforeEach, expect, test, vi } from 'vitest'
import type { Answer } from '@/request'
import { useList, usePagedList, type Rows } from './usePagedList'

const page = vi.hoisted(() => ({ pullDown: (_byFinger: boolean) => {}, show: (_returns: boolean) => {} }))
vi.mock('@/navigation', () => ({
  onShow: (show: () => void) => (page.show = show),
  onPullDownRefresh: (refresh: (byFinger: boolean) => void) => (page.pullDown = refresh),
}))

type Reply = Answer<Rows<number>>
const replies: ((reply: Reply) => void)[] = []
const load = vi.fn((_currPage: number) => new Promise<Reply>((resolve) => replies.push(resolve)))
const reply = async (at: number, code: number, data?: Rows<number>) => {
  replies[at]!({ code, msg: '', data: data as Rows<number> })
  await Promise.resolve()
  await Promise.resolve()
}

beforeEach(() => {
  replies.length = 0
  load.mockClear()
})

test('loads one page at a time, and retries a failed one, until all rows are there', async () => {
  const list = usePagedList(load)
  void list.loadMore()
  expect(load).toHaveBeenCalledTimes(1)
  await reply(0, 0, { list: [1, 2], totalCount: 3 })
  void list.loadMore()
  await reply(1, 5)
  expect(list).toMatchObject({ rows: [1, 2], state: 'failed' })
  void list.loadMore()
  expect(load.mock.calls.map(([currPage]) => currPage)).toEqual([1, 2, 2])
  await reply(2, 0, { list: [3], totalCount: 3 })
  expect(list).toMatchObject({ rows: [1, 2, 3], state: 'end' })
  void list.loadMore()
  expect(load).toHaveBeenCalledTimes(3)
})

test.each([{}, { totalCount: null as never }])(
  'the list ends with the last page if the server counts only pages, not rows: %o',
  async (uncounted) => {
    const list = usePagedList(load)
    await reply(0, 0, { list: [1, 2], totalPage: 2, ...uncounted })
    expect(list.state).toBe('more')
    void list.loadMore()
    await reply(1, 0, { list: [3, 4], totalPage: 2, ...uncounted })
    expect(list).toMatchObject({ rows: [1, 2, 3, 4], state: 'end' })
  },
)

test('a restart clears the rows and ignores answers to earlier requests', async () => {
  const list = usePagedList(load)
  await reply(0, 0, { list: [1, 2], totalCount: 9 })
  void list.loadMore()
  void list.restart()
  expect(list.rows).toEqual([])
  await reply(2, 0, [7])
  await reply(1, 0, [3, 4])
  expect(list).toMatchObject({ rows: [7], state: 'end' })
})

test('a refresh reloads all pages the user has reached, and keeps the old rows if it fails', async () => {
  const list = usePagedList(load)
  await reply(0, 0, { list: [1], totalCount: 3 })
  void list.loadMore()
  await reply(1, 0, { list: [2], totalCount: 3 })
  page.show(false)
  void list.reload()
  expect(load.mock.calls.map(([currPage]) => currPage)).toEqual([1, 2, 1, 2])
  await reply(2, 0, { list: [5], totalCount: 2 })
  await reply(3, 7)
  expect(list).toMatchObject({ rows: [1, 2], state: 'more' })
  page.show(true)
  await reply(4, 0, { list: [5], totalCount: 2 })
  await reply(5, 0, { list: [6], totalCount: 2 })
  expect(list).toMatchObject({ rows: [5, 6], state: 'end', total: 2 })
  page.pullDown(true)
  await reply(6, 0, { list: [7], totalCount: 2 })
  expect(list).toMatchObject({ rows: [7], state: 'more' })
  expect(load).toHaveBeenCalledTimes(7)
})

test('a complete list stays complete after two simultaneous refreshes fail', async () => {
  const list = useList(() => load(1))
  await reply(0, 0, [1, 2])
  void list.reload()
  void list.reload()
  await reply(1, 5)
  await reply(2, 5)
  void list.loadMore()
  expect(list).toMatchObject({ rows: [1, 2], state: 'end' })
})

test('no row is repeated or missing if the server’s rows change while the user scrolls', async () => {
  const list = usePagedList(load)
  await reply(0, 0, { list: [1, 2], totalCount: 4 })
  void list.loadMore()
  await reply(1, 0, { list: [4], totalCount: 3 })
  expect(load.mock.calls.map(([currPage]) => currPage)).toEqual([1, 2, 1, 2])
  await reply(2, 0, { list: [2, 3], totalCount: 3 })
  await reply(3, 0, { list: [4], totalCount: 3 })
  expect(list).toMatchObject({ rows: [2, 3, 4], state: 'end', total: 3 })
})

test('an empty list reports the failure if a refresh fails', async () => {
  const list = usePagedList(load)
  await reply(0, 0, { list: [], totalCount: 0 })
  void list.reload()
  await reply(1, 5)
  expect(list.state).toBe('failed')
  void list.loadMore()
  expect(load).toHaveBeenLastCalledWith(1)
})
