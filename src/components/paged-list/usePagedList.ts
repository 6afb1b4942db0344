import { reactive, shallowRef } from 'vue'
import { onPullDownRefresh, onReachBottom } from '@/navigation'
import type { Answer } from '@/request'

/** One page of rows, or a list that comes whole. */
export type Rows<Row> = { list: Row[]; totalCount?: number } | Row[]

export interface PagedRows<Row> {
  rows: Row[]
  state: 'loading' | 'more' | 'end' | 'failed'
  /** Asks for the next page, or again for the one that failed. */
  more(): Promise<void>
  /** Starts anew after another choice: the rows of the earlier one go at once. */
  restart(): Promise<void>
  /** The same choice again: its rows stay until the new ones are there. */
  refresh(): Promise<void>
}

/**
 * The rows of a list that the server gives page by page, from 1. It loads the first page at once, the next when
 * the user reaches the end, and refreshes on a pull-down. An answer to an earlier choice is dropped. A list in a
 * part of the page that isn't always shown has `followsPage` false and is told by that part.
 */
export function usePagedList<Row>(
  load: (currPage: number) => Promise<Answer<Rows<Row>>>,
  { startsAtOnce = true, followsPage = true } = {},
): PagedRows<Row> {
  const rows = shallowRef<Row[]>([])
  let currPage = 0
  let round = 0

  async function fetchPage() {
    const own = round
    list.state = 'loading'
    const { code, data } = await load(currPage + 1)
    if (own !== round) return
    if (code !== 0) return void (list.state = 'failed')
    const page = Array.isArray(data) ? data : (data?.list ?? [])
    rows.value = currPage === 0 ? page : [...rows.value, ...page]
    currPage++
    const total = Array.isArray(data) ? page.length : (data?.totalCount ?? Infinity)
    list.state = page.length === 0 || rows.value.length >= total ? 'end' : 'more'
  }

  const list = reactive({
    rows,
    state: 'more',
    async more() {
      if (list.state === 'more' || list.state === 'failed') await fetchPage()
    },
    restart() {
      rows.value = []
      return list.refresh()
    },
    refresh() {
      round++
      currPage = 0
      return fetchPage()
    },
  }) as PagedRows<Row>

  if (followsPage) {
    onReachBottom(() => void list.more())
    onPullDownRefresh(() => list.refresh())
  }
  if (startsAtOnce) void list.restart()
  return list
}
