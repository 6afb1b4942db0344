import { onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { onPullDownRefresh, onShow } from '@/navigation'
import { afterTap } from '@/platform/taps'
import type { Answer } from '@/request'

/** One page of rows, or a list that comes whole. */
export type Rows<Row> = { list: Row[]; totalCount?: number; totalPage?: number } | Row[]

export interface PagedRows<Row> {
  rows: Row[]
  /** How many rows the server counts, or those that are here. */
  total: number
  state: 'loading' | 'more' | 'end' | 'failed'
  /** Asks for the next page, or again for the one that failed. */
  more(): Promise<void>
  /** Starts anew after another choice: the rows of the earlier one go at once. */
  restart(): Promise<void>
  /** The same choice again, as far as the user has come: the rows stay until the new ones are there. */
  refresh(): Promise<void>
}

interface Options {
  /** False where reading anew, as the user returns to the page, would disturb a device or what they have typed. */
  atShow?: boolean
  /** False for a list in a part of the page that refreshes it itself. */
  followsPage?: boolean
}

/** Pages asked for together: what the user taps meanwhile needs the connection, too. */
const atOnce = 4

/**
 * The rows of a list that the server gives page by page, from 1, or whole where `load` takes no page. It loads the
 * first page at once; `PagedList` asks for more as the user comes near the end. An answer to an earlier choice is
 * dropped.
 */
export function usePagedList<Row>(
  load: (currPage: number) => Promise<Answer<Rows<Row>>>,
  { followsPage = true, atShow = followsPage }: Options = {},
): PagedRows<Row> {
  const rows = shallowRef<Row[]>([])
  const total = ref(0)
  const comesWhole = load.length === 0
  /** Pages that are here, and whether these are all. */
  let pages = 0
  let isAll = false
  let round = 0

  /** Asks for these pages and puts their rows behind the first ones that are here. */
  async function fetchPages(first: number, last: number): Promise<void> {
    const own = round
    list.state = 'loading'
    const answers: Answer<Rows<Row>>[] = []
    for (let next = first; next <= last; next += atOnce) {
      const asked = Array.from({ length: Math.min(atOnce, last - next + 1) }, (_, at) => load(next + at))
      answers.push(...(await Promise.all(asked)))
      if (own !== round || answers.some(({ code }) => code !== 0)) break
    }
    await afterTap()
    if (own !== round) return
    if (answers.some(({ code }) => code !== 0)) {
      // Rows read earlier still stand when reading them anew fails.
      list.state = last > pages ? 'failed' : isAll ? 'end' : 'more'
      return
    }
    const read = answers.map(({ data }) => (Array.isArray(data) ? data : (data?.list ?? [])))
    const all = [...(first === 1 ? [] : rows.value), ...read.flat()]
    const { data } = answers.at(-1)!
    const counted = Array.isArray(data) ? all.length : (data?.totalCount ?? undefined)
    // Rows have come or gone meanwhile: one would stand here twice, or never.
    if (first > 1 && (counted ?? total.value) !== total.value) return readAnew(last)
    rows.value = all
    // An empty list that can't be read anew may be empty no longer.
    pages = all.length && last
    total.value = counted ?? rows.value.length
    const pagesInAll = Array.isArray(data) ? undefined : data?.totalPage
    isAll =
      comesWhole ||
      read.at(-1)!.length === 0 ||
      rows.value.length >= (counted ?? Infinity) ||
      // Some servers count the pages alone.
      (counted === undefined && last >= (pagesInAll || Infinity))
    list.state = isAll ? 'end' : 'more'
  }

  const list = reactive({
    rows,
    total,
    state: 'more',
    async more() {
      if (list.state === 'more' || list.state === 'failed') await fetchPages(pages + 1, pages + 1)
    },
    restart() {
      rows.value = []
      pages = 0
      return list.refresh()
    },
    refresh: () => readAnew(Math.max(pages, 1)),
  }) as PagedRows<Row>

  function readAnew(last: number) {
    round++
    return fetchPages(1, last)
  }

  // Who has left asks for no further pages.
  onScopeDispose(() => round++, true)
  // Who pulls the page down is at its beginning: the others come again when the user does.
  if (followsPage) onPullDownRefresh((byFinger) => (byFinger ? readAnew(1) : list.refresh()))
  if (atShow) onShow((returns) => returns && list.refresh())
  void list.restart()
  return list
}
