// The stack of open pages. Pages below the top keep their state, but aren't rendered until they show again.
import { shallowReactive, type Component } from 'vue'
import type { Route } from './firstRoutes'
import type { Query } from './query'
import type { PagePath } from './routes'

/** What a page adds to its title bar. */
export interface TitleBar {
  /** At the end of the bar. */
  action?: { text: string; run: () => unknown }
  /** Beside the back arrow. */
  backText?: string
}

export interface PageEvents {
  show: (returns: boolean) => unknown
  hide: () => void
  scroll: (scrollTop: number) => void
  /** `byFinger`: the user has pulled the page down and starts over. Otherwise the page keeps what they have chosen. */
  pullDownRefresh: (byFinger: boolean) => unknown
  /** Returns true if the page handles the step back itself. */
  backPress: () => boolean | void
}

export type Listeners = { [Event in keyof PageEvents]: Set<PageEvents[Event]> }

export interface OpenPage {
  id: number
  path: PagePath
  route: Route
  query: Query
  component: Component
  /** Opened by an address that arrived as text, so the user may not have asked for what it names. */
  byLink: boolean
  title: string
  /** A call rings or runs here. Until it is over, other pages open below it, and their questions wait. */
  isCall: boolean
  refreshing: boolean
  bar?: TitleBar
  /** Set while the page waits for the user to retry its loading. */
  retry?: () => void
  listeners: Listeners
}

export const stack = shallowReactive<OpenPage[]>([])

/** The page that the user sees: the top of the stack. */
export const shownPage = () => stack.at(-1)

/** Whether the page covers the one that the user is at. An incoming call does so even after it is over. */
export const isCallPage = (page: OpenPage | undefined) => page?.isCall || page?.route.isCall

/** The page that the user is at, even while a call covers it. */
export const currentPage = () => stack.findLast((page) => !isCallPage(page)) ?? shownPage()

/** Returns a function that tells, after an `await`, whether the user is still at the same page. */
export function markPage() {
  const page = currentPage()
  return () => currentPage() === page
}
