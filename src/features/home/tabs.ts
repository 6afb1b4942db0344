// What stands behind the slots of the main page's tab bar. The raised one in the middle opens a page instead.
import type { Component } from 'vue'
import type { Query } from '@/navigation'
import HomeTab from './components/HomeTab.vue'

/** What the main page asks of a tab while it shows. Vue's own hooks tell a tab of its beginning and its end. */
export interface MainTab {
  /** The records have been loaded, or the user has come back to the tab. Only the main page's opening brings options. */
  init(options?: Partial<Query>): unknown
  /** The user pulled the page down, and the records have been loaded anew. */
  pullDownRefresh(): unknown
  reachBottom?(): unknown
  pageScroll?(scrollTop: number): unknown
  /** The tab was tapped again, too soon after its last `init` for another. */
  getUserInfo?(): unknown
}

export const homeSlot = 0
export const doorSlot = 2
export const chargingSlot = 3

export const tabs: Record<number, () => Promise<{ default: Component }>> = {
  [homeSlot]: async () => ({ default: HomeTab }),
  1: () => import('./components/ComingTab.vue'),
  [chargingSlot]: () => import('./components/ComingTab.vue'),
  4: () => import('./components/MineTab.vue'),
}
