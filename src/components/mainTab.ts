import type { Query } from '@/navigation'

/**
 * What the main page asks of a tab while it shows. Vue's own hooks tell a tab of its beginning and its end.
 */
export interface MainTab {
  /** The records have been loaded, or the user has come back to the tab. Only the main page's opening brings options. */
  init(options?: Partial<Query>): unknown
  /** The records have been loaded anew; `byFinger`: because the user has pulled the page down. */
  pullDownRefresh(byFinger: boolean): unknown
  pageScroll?(scrollTop: number): unknown
  /** The tab was tapped again, too soon after its last `init` for another. */
  getUserInfo?(): unknown
}
