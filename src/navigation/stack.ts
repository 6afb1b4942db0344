// The stack of open pages. Those below the top keep their state and cost nothing until they show again.
import { shallowReactive, type Component } from 'vue'
import { $t } from '@/locale'
import { forgetLaunchAddress, guardBack, launchAddress, leaveApp } from '@/platform/app'
import { $showErrorLog, $showLog } from '@/platform/log'
import { afterTap, dropTapsOn } from '@/platform/taps'
import { $hideLoading, $showToast, dialogs, feedback, setAskingPage, showCodeLoading } from './dialogs'
import { readAddress, writeAddress, type Query } from './query'
import { firstRoutes, type Route } from './firstRoutes'
import type { PagePath } from './routes'

export type Pages = Partial<Record<PagePath, () => Promise<{ default: Component }>>>

/** What a page adds to its title bar. */
export interface TitleBar {
  /** At the end of the bar. */
  action?: { text: string; run: () => unknown }
  /** Beside the arrow that leads back. */
  backText?: string
}

export interface PageEvents {
  show: (returns: boolean) => unknown
  hide: () => void
  scroll: (scrollTop: number) => void
  /** `byFinger`: the user has pulled the page down, and begins anew. Else what they have chosen there stays. */
  pullDownRefresh: (byFinger: boolean) => unknown
  /** True when the page took the step back for itself. */
  backPress: () => boolean | void
}

export type Listeners = { [Event in keyof PageEvents]: Set<PageEvents[Event]> }

export interface OpenPage {
  id: number
  path: PagePath
  route: Route
  query: Query
  component: Component
  /** An address that arrived as text has opened it, so nobody here has asked for what it names. */
  byLink: boolean
  title: string
  /** A call rings or runs here. Until it is over, whatever else opens does so below it, and questions wait. */
  isCall: boolean
  /** A call that came in. It covers what the user is at, and still does when it is over. */
  cameIn?: boolean
  refreshing: boolean
  bar?: TitleBar
  /** There while the page waits for the user to try its loading again. */
  askAgain?: () => void
  listeners: Listeners
}

export type OpenMode = 'navigateTo' | 'redirectTo' | 'reLaunch'

export const stack = shallowReactive<OpenPage[]>([])
export const shownPage = () => stack.at(-1)
const isCover = (page?: OpenPage) => page?.isCall || page?.cameIn
/** The page that the user is at, also while a call covers it. */
export const topPage = () => stack.findLast((page) => !isCover(page)) ?? shownPage()
/** How many pages there are without the calls above them. */
const height = () => stack.findLastIndex(({ isCall }) => !isCall) + 1

/** For what comes after a wait: tells whether the user is still at the page where this was called. */
export function markPage() {
  const page = topPage()
  return () => topPage() === page
}

setAskingPage((isOfCall) => (isOfCall ? shownPage() : topPage()))
/** Those that the user can answer now. */
export const openDialogs = () => dialogs.filter(({ page }) => !page || page === shownPage())

const built: Pages = {}
let buildOthers: (() => Promise<Pages>) | undefined

/** Says where the pages' code is: of the first ones now, of all others when one of them is first asked for. */
export function registerPages(pages: Pages, others?: () => Promise<Pages>) {
  Object.assign(built, pages)
  buildOthers ??= others
}

let lastId = 0

function newPage({ path, route, component }: FoundPage, query: Query, byLink: boolean): OpenPage {
  return shallowReactive({
    id: ++lastId,
    path,
    route,
    query,
    component,
    byLink,
    title: route.titleKey ? $t(route.titleKey, route.title) : (route.title ?? ''),
    isCall: route.isCall ?? false,
    cameIn: route.isCall,
    refreshing: false,
    listeners: {
      show: new Set(),
      hide: new Set(),
      scroll: new Set(),
      pullDownRefresh: new Set(),
      backPress: new Set(),
    } satisfies Listeners,
  })
}

async function builtPage(path: PagePath) {
  if (!built[path]) Object.assign(built, await buildOthers?.())
  return built[path]
}

/** Loads the code of a page that must open at once when it is needed. */
export async function preparePage(path: PagePath) {
  try {
    await Promise.all([import('./routes'), builtPage(path).then((load) => load?.())])
  } catch (error) {
    $showLog('page not prepared', String(error))
  }
}

interface FoundPage {
  path: PagePath
  route: Route
  component: Component
}

/** The page that a path means: absolute, or relative to the page that opens it. The user is told why there is none. */
async function findPage(
  text: string,
  opening: Pick<Opening, 'isCall'>,
  byLink = false,
  from?: string,
): Promise<FoundPage | undefined> {
  try {
    const routes = Object.hasOwn(firstRoutes, text) ? firstRoutes : (await import('./routes')).routes
    const paths = [
      text,
      `/${text}`,
      from && !text.startsWith('/') && new URL(text, `http://app${from}`).pathname,
    ]
    const path = paths.find((known) => known && Object.hasOwn(routes, known)) as
      keyof typeof routes | undefined
    if (!path) return void $showErrorLog('no such page', text)
    const { stepOf, isCall }: Route = routes[path]
    if (byLink && stepOf) return findPage(stepOf, opening)
    opening.isCall = isCall
    const load = await builtPage(path)
    if (!load) return void $showToast($t('no_support', '暂不支持该功能'))
    return { path, route: routes[path], component: (await load()).default }
  } catch (error) {
    $showErrorLog('page not loaded', error)
    $showToast($t('network', '网络已断开'))
    return
  }
}

interface Opening {
  address: string
  mode: OpenMode
  cancelled: boolean
  isCall?: boolean
  end?: Promise<boolean>
  endLoading: () => void
}

/** Pages on their way: their code is loading. They open in the order in which they were asked for, calls at once. */
const openings: Opening[] = []

/** The user has given it up. */
function cancel(opening: Opening) {
  opening.cancelled = true
  opening.endLoading()
}

/**
 * Nothing changes until the page's code is there, so a page that can't be opened leaves the user where they are.
 * True when the page stands.
 */
function open(address: string, mode: OpenMode, byLink = false): Promise<boolean> {
  // A second tap while the first one's page is on its way.
  if (openings.some((other) => other.address === address && other.mode === mode && !other.cancelled))
    return Promise.resolve(false)

  // Not those that the user has given up: their code may never come.
  const before = openings.filter(({ cancelled }) => !cancelled).map(({ end }) => end)
  const opening: Opening = { address, mode, cancelled: false, endLoading: showCodeLoading() }
  openings.push(opening)
  const { path, query } = readAddress(address)
  const from = topPage()
  opening.end = findPage(path, opening, byLink, from?.path).then(async (found) => {
    if (!opening.isCall) await Promise.all(before)
    await afterTap()
    openings.splice(openings.indexOf(opening), 1)
    opening.endLoading()
    if (!found || opening.cancelled) return false
    // The way back from the main page leaves the app: what a link left below it would be out of reach.
    return place(newPage(found, query, byLink), byLink && found.route.isQuit ? 'reLaunch' : mode, from)
  })
  return opening.end
}

/** False when the page whose place it was to take has gone. */
function place(page: OpenPage, mode: OpenMode, from: OpenPage | undefined) {
  const end = page.isCall ? stack.length : height()
  if (mode === 'reLaunch') stack.splice(0, end, page)
  else if (mode === 'navigateTo' || !from) stack.splice(end, 0, page)
  else if (stack.includes(from)) stack.splice(stack.indexOf(from), 1, page)
  else return false
  // A form that starts anew is still what the link asked for.
  if (mode === 'reLaunch' && lastId > 1 && readAddress(launchAddress()).path !== page.path)
    forgetLaunchAddress()
  return true
}

/** Opens a page by an address that arrived as text: a link, a server's menu, a push message. */
export const openAddress = (address: string, mode: OpenMode = 'navigateTo') => open(address, mode, true)

/** As `openAddress`, for links, messages and other people's texts: the user may be tapping something else. */
export async function openUnasked(address: string, mode?: OpenMode) {
  const before = shownPage()
  const opened = await openAddress(address, mode)
  // A call that covers it can still be answered and ended.
  if (shownPage() !== before) dropTapsOn()
  return opened
}

/** Opens a page on top of the current one. */
export const openPage = (path: PagePath, values?: Record<string, unknown>) =>
  open(writeAddress(path, values), 'navigateTo')

/** Opens a page in place of the one that is current now, and not at all when that closes before the page is there. */
export const replacePage = (path: PagePath, values?: Record<string, unknown>) =>
  open(writeAddress(path, values), 'redirectTo')

/** Closes every page and opens this one. */
export const restartAt = (path: PagePath, values?: Record<string, unknown>) =>
  open(writeAddress(path, values), 'reLaunch')

/** Closes the top pages, but never the last one left: where it is the only one, it leads home. */
export function closePages(count = 1) {
  const end = stack.indexOf(topPage()!) + 1
  const from = Math.max(end - count, 1)
  if (from < end) stack.splice(from, end - from)
  else if (stack[0] && leadsBack(stack[0])) void restartAt(findHome()!)
}

/** Closes this page alone, if it still stands and isn't the last one left. */
export function closePage(page: OpenPage) {
  const at = stack.indexOf(page)
  if (at >= 0 && stack.length > 1) stack.splice(at, 1)
}

let findHome: () => PagePath | undefined = () => undefined
/** Says where a step back leads from a page that has none below it; without a page it leaves the app. */
export const setHome = (find: typeof findHome) => void (findHome = find)

export const leadsBack = (page: OpenPage) => !page.route.isQuit && (stack[0] !== page || !!findHome())

/** A second step back within this time leaves the app. */
const quitTime = 2000
let quitAskedAt = -quitTime

/**
 * The one road back: of the browser, the phone's back key, the swipe from the edge and the title bar. What lies
 * on top takes the step: a dialog, a page still loading, the page itself, and only then the stack.
 */
export function goBack() {
  const dialog = openDialogs().at(-1)
  const page = shownPage()
  // A call comes whatever the user does meanwhile.
  const loading = openings.filter(
    ({ mode, cancelled, isCall }) => mode === 'navigateTo' && !cancelled && !isCall && !isCover(page),
  )
  if (dialog) dialog.close()
  else if (loading.length) loading.forEach(cancel)
  else if (page && [...page.listeners.backPress].reverse().some((take) => take()))
    $showLog('back taken by page', page.path)
  else if (page && leadsBack(page)) {
    // What was to follow this page won't follow the one below it. A call ends here, and what opens below it still does.
    if (!isCover(page)) openings.filter(({ isCall }) => !isCall).forEach(cancel)
    page.isCall = false
    if (stack.length > 1) closePage(page)
    else void restartAt(findHome()!)
  }
  // Else the only way on would be out of the app.
  else if (feedback.loading?.mask) $hideLoading()
  else if (performance.now() - quitAskedAt < quitTime) return void leaveApp()
  else {
    quitAskedAt = performance.now()
    $showToast($t('quit', '再次返回退出应用'))
  }
  guardBack()
}

/** Has the page that the user is at read anew what it shows; ends with the reading. */
export const refreshTopPage = () =>
  Promise.all([...(topPage()?.listeners.pullDownRefresh ?? [])].map((refresh) => refresh(false)))

export const stopPullDownRefresh = (page = topPage()) => {
  if (page) page.refreshing = false
}
