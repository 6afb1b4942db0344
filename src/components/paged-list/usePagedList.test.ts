import { beforeEach, expect, test, vi } from 'vitest'
import type { Answer } from '@/request'
import { usePagedList, type Rows } from './usePagedList'

const page = vi.hoisted(() => ({ reachBottom: () => {}, pullDown: () => {} }))
vi.mock('@/navigation', () => ({
  onReachBottom: (more: () => void) => (page.reachBottom = more),
  onPullDownRefresh: (refresh: () => void) => (page.pullDown = refresh),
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

test('one page at a time, a failed one again, until all rows are there', async () => {
  const list = usePagedList(load)
  page.reachBottom()
  expect(load).toHaveBeenCalledTimes(1)
  await reply(0, 0, { list: [1, 2], totalCount: 3 })
  page.reachBottom()
  await reply(1, 5)
  expect(list).toMatchObject({ rows: [1, 2], state: 'failed' })
  page.reachBottom()
  expect(load.mock.calls.map(([currPage]) => currPage)).toEqual([1, 2, 2])
  await reply(2, 0, { list: [3], totalCount: 3 })
  expect(list).toMatchObject({ rows: [1, 2, 3], state: 'end' })
  page.reachBottom()
  expect(load).toHaveBeenCalledTimes(3)
})

test('rows and answers of an earlier choice are dropped', async () => {
  const list = usePagedList(load)
  await reply(0, 0, { list: [1, 2], totalCount: 9 })
  void list.more()
  void list.restart()
  expect(list.rows).toEqual([])
  await reply(2, 0, [7])
  await reply(1, 0, [3, 4])
  expect(list).toMatchObject({ rows: [7], state: 'end' })
})

test('a pull-down keeps the rows until the new ones are there', async () => {
  const list = usePagedList(load)
  await reply(0, 0, [1])
  page.pullDown()
  expect(list.rows).toEqual([1])
  await reply(1, 0, [2])
  expect(list.rows).toEqual([2])
})
