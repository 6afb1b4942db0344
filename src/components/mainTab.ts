import type { Query } from '@/navigation'

/** The main page calls these on the open tab. For its start and end, a tab uses Vue's own hooks. */
export interface MainTabMethods {
  /** Called when records begin to load: the user may have chosen another community, whose pages open from now on. */
  showCommunity?(): unknown
  /** Called when the records have loaded or the user returns. `options` only come when the main page opens. */
  init(options?: Partial<Query>): unknown
  /** Called when the records have been reloaded. `byFinger` is true if the user has pulled the page down. */
  pullDownRefresh(byFinger: boolean): unknown
  pageScroll?(scrollTop: number): unknown
  /** Called instead of `init` if the user taps the tab again within a few seconds. */
  getUserInfo?(): unknown
}
