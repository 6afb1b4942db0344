import { reactive, ref, shallowRef } from 'vue'
import { onPullDownRefresh, onShow } from '@/navigation'
import { waitForTapEnd } from '@/platform/taps'
import type { Answer } from '@/request'

/** One page of rows, or a complete list. */
export type Rows<Row> = { list: Row[]; totalCount?: number; totalPage?: number } | Row[]

export interface List<Row> {
  rows: Row[]
  /** The server's count of all rows, or else the number of loaded rows. */
  total: number
  state: 'loading' | 'more' | 'end' | 'failed'
  /** Loads the next page, or tries the failed one again. */
  loadMore(): Promise<void>
  /** Empties the list and loads the first page, after the user has chosen another filter. */
  restart(): Promise<void>
  /** Reloads all pages that the user has scrolled through. The old rows stay until the new ones arrive. */
  reload(): Promise<void>
}

interface Options {
  /** False if a reload when the user returns to the page would disturb a device or what the user has typed. */
  reloadOnShow?: boolean
  /** False if the calling component reloads the list itself. */
  reloadOnPullDown?: boolean
}

/** How many pages to request at once. Not more, so that what the user taps meanwhile still finds a free connection. */
const pagesAtOnce = 4

/** A list that the server returns complete. */
export const useList = <Row>(load: () => Promise<Answer<Rows<Row>>>, options?: Options) =>
  useRows(() => load(), true, options)

/**
 * A list that the server returns in pages, counted from 1. It loads the first page at once, and `PagedList` asks for
 * more as the user scrolls.
 */
export const usePagedList = <Row>(
  load: (currPage: number) => Promise<Answer<Rows<Row>>>,
  options?: Options,
) => useRows(load, false, options)

/** Ignores answers to requests from before a restart or reload. */
function useRows<Row>(
  load: (currPage: number) => Promise<Answer<Rows<Row>>>,
  isComplete: boolean,
  { reloadOnShow = true, reloadOnPullDown = true }: Options = {},
): List<Row> {
  const rows = shallowRef<Row[]>([])
  const total = ref(0)
  /** The number of loaded pages, and whether there are no more. */
  let pages = 0
  let hasAll = false
  let round = 0

  /** Loads these pages. If `first` is 1 they replace the present rows, otherwise they are added. */
  async function fetchPages(first: number, last: number): Promise<void> {
    const own = round
    list.state = 'loading'
    const answers: Answer<Rows<Row>>[] = []
    for (let next = first; next <= last; next += pagesAtOnce) {
      const requests = Array.from({ length: Math.min(pagesAtOnce, last - next + 1) }, (_, at) =>
        load(next + at),
      )
      answers.push(...(await Promise.all(requests)))
      if (own !== round || answers.some(({ code }) => code !== 0)) break
    }
    await waitForTapEnd()
    if (own !== round) return
    if (answers.some(({ code }) => code !== 0)) {
      // If a reload fails, the old rows remain valid.
      list.state = last > pages ? 'failed' : hasAll ? 'end' : 'more'
      return
    }
    const newRows = answers.map(({ data }) => (Array.isArray(data) ? data : (data?.list ?? [])))
    const all = [...(first === 1 ? [] : rows.value), ...newRows.flat()]
    const { data } = answers.at(-1)!
    const serverTotal = Array.isArray(data) ? all.length : (data?.totalCount ?? undefined)
    // Rows were added or removed meanwhile, so a row could appear twice or be missing. Reload everything.
    if (first > 1 && (serverTotal ?? total.value) !== total.value) return reloadPages(last)
    rows.value = all
    // An empty list counts as not loaded: if a reload fails, the user must see the failure, not an empty list.
    pages = all.length && last
    total.value = serverTotal ?? rows.value.length
    const pagesInAll = Array.isArray(data) ? undefined : data?.totalPage
    hasAll =
      isComplete ||
      newRows.at(-1)!.length === 0 ||
      rows.value.length >= (serverTotal ?? Infinity) ||
      // Some servers only count pages.
      (serverTotal === undefined && last >= (pagesInAll || Infinity))
    list.state = hasAll ? 'end' : 'more'
  }

  const list = reactive({
    rows,
    total,
    state: 'more',
    async loadMore() {
      if (list.state === 'more' || list.state === 'failed') await fetchPages(pages + 1, pages + 1)
    },
    restart() {
      rows.value = []
      pages = 0
      return list.reload()
    },
    reload: () => reloadPages(Math.max(pages, 1)),
  }) as List<Row>

  function reloadPages(last: number) {
    round++
    return fetchPages(1, last)
  }

  // After a pull-down the user is at the top, so the first page is enough.
  if (reloadOnPullDown) onPullDownRefresh((byFinger) => (byFinger ? reloadPages(1) : list.reload()))
  if (reloadOnShow) onShow((returns) => returns && list.reload())
  void list.restart()
  return list
}
