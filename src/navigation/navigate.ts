// Opens and closes pages, and steps back.
import { shallowReactive, type Component } from 'vue'
import { $t } from '@/locale'
import { canLeaveApp, ensureHistoryEntry, forgetLaunchAddress, launchAddress, leaveApp } from '@/platform/app'
import { $showErrorLog, $showLog } from '@/platform/log'
import { dropsTaps, dropTaps, waitForTapEnd } from '@/platform/taps'
import { $hideLoading, $showToast, feedback, shownDialogs, showDelayedLoading } from './dialogs'
import { readAddress, writeAddress, type Query } from './query'
import { firstRoutes, type Route } from './firstRoutes'
import type { PagePath } from './routes'
import { isCallPage, shownPage, stack, currentPage, type Listeners, type OpenPage } from './stack'

export type Pages = Partial<Record<PagePath, () => Promise<{ default: Component }>>>

export type OpenMode = 'navigateTo' | 'redirectTo' | 'reLaunch'

const loaders: Pages = {}
let loadOthers: (() => Promise<Pages>) | undefined

/** Registers the loaders of the pages' code: of the first pages now, of all others when one of them is first opened. */
export function registerPages(pages: Pages, others?: () => Promise<Pages>) {
  Object.assign(loaders, pages)
  loadOthers ??= others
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

async function loaderOf(path: PagePath) {
  if (!loaders[path]) Object.assign(loaders, await loadOthers?.())
  return loaders[path]
}

/** Loads the code of a page that must open without delay later. */
export async function preparePage(path: PagePath) {
  try {
    await Promise.all([import('./routes'), loaderOf(path).then((load) => load?.())])
  } catch (error) {
    $showLog('page not prepared', String(error))
  }
}

interface FoundPage {
  path: PagePath
  route: Route
  component: Component
}

/**
 * Finds the page for a path, which is absolute or relative to the page that opens it. Returns undefined if there is
 * none, or if its code can't be loaded.
 */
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
    const path = paths.find((candidate) => candidate && Object.hasOwn(routes, candidate)) as
      keyof typeof routes | undefined
    if (!path) return void $showErrorLog('no such page', text)
    const { stepOf, isCall }: Route = routes[path]
    if (byLink && stepOf) return findPage(stepOf, opening)
    opening.isCall = isCall
    const load = await loaderOf(path)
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

/** Pages whose code is still loading. They open in the order in which they were requested; calls open at once. */
const openings: Opening[] = []

/** The user no longer waits for this page. */
function cancel(opening: Opening) {
  opening.cancelled = true
  opening.endLoading()
}

/** Opens a page when its code has loaded; until then, the user stays where they are. False if it can't be opened. */
function open(address: string, mode: OpenMode, byLink = false): Promise<boolean> {
  // The second of two taps, while the page of the first one is loading.
  if (openings.some((other) => other.address === address && other.mode === mode && !other.cancelled))
    return Promise.resolve(false)

  // Don't wait for pages that the user has given up: their code may never arrive.
  const before = openings.filter(({ cancelled }) => !cancelled).map(({ end }) => end)
  const opening: Opening = { address, mode, cancelled: false, endLoading: showDelayedLoading() }
  openings.push(opening)
  const { path, query } = readAddress(address)
  const from = currentPage()
  opening.end = findPage(path, opening, byLink, from?.path).then(async (found) => {
    if (!opening.isCall) await Promise.all(before)
    await waitForTapEnd()
    openings.splice(openings.indexOf(opening), 1)
    opening.endLoading()
    if (!found || opening.cancelled) return false
    // Going back from the main page leaves the app, so the user couldn't reach any page below it.
    return insertPage(newPage(found, query, byLink), byLink && found.route.isQuit ? 'reLaunch' : mode, from)
  })
  return opening.end
}

/** Puts the page into the stack. Returns false if the page that it replaces has closed. */
function insertPage(page: OpenPage, mode: OpenMode, from: OpenPage | undefined) {
  // Calls stay above all other pages.
  const end = page.isCall ? stack.length : stack.findLastIndex(({ isCall }) => !isCall) + 1
  if (mode === 'reLaunch') stack.splice(0, end, page)
  else if (mode === 'navigateTo' || !from) stack.splice(end, 0, page)
  else if (stack.includes(from)) stack.splice(stack.indexOf(from), 1, page)
  else return false
  // Forget the link that the app was opened with, unless its page just starts over.
  if (mode === 'reLaunch' && lastId > 1 && readAddress(launchAddress()).path !== page.path)
    forgetLaunchAddress()
  return true
}

/** Opens a page by an address that arrived as text: from a link, a server menu or a push message. */
export const openAddress = (address: string, mode: OpenMode = 'navigateTo') => open(address, mode, true)

/** Like `openAddress`, for links, messages and other people's texts: the user may be tapping something else. */
export async function openAddressAndDropTaps(address: string, mode?: OpenMode) {
  const before = shownPage()
  const opened = await openAddress(address, mode)
  // A call that covers the new page still takes taps.
  if (shownPage() !== before) dropTaps()
  return opened
}

/** Opens a page on top of the current one. */
export const openPage = (path: PagePath, values?: Record<string, unknown>) =>
  open(writeAddress(path, values), 'navigateTo')

/** Opens a page in place of the current one. Does nothing if that one closes before the new page has loaded. */
export const replacePage = (path: PagePath, values?: Record<string, unknown>) =>
  open(writeAddress(path, values), 'redirectTo')

/** Closes all pages and opens this one. */
export const restartAt = (path: PagePath, values?: Record<string, unknown>) =>
  open(writeAddress(path, values), 'reLaunch')

/**
 * Closes the top pages, but never the last one: if there is only one, the home page replaces it. Pages below one that a
 * link or a message has opened also stay: the user may have left a form there.
 */
export function closePages(count = 1) {
  const end = stack.indexOf(currentPage()!) + 1
  const from = Math.max(
    end - count,
    stack.slice(0, end).findLastIndex(({ byLink }) => byLink),
    1,
  )
  if (from < end) stack.splice(from, end - from)
  else if (stack[0] && canGoBack(stack[0])) void restartAt(findHome()!)
}

/** Closes only this page, unless it is the last one left. */
export function closePage(page: OpenPage) {
  const at = stack.indexOf(page)
  if (at >= 0 && stack.length > 1) stack.splice(at, 1)
}

let findHome: () => PagePath | undefined = () => undefined
/** Sets the page that opens when the user goes back from the last one. If there is none, they leave the app. */
export const setHome = (find: typeof findHome) => void (findHome = find)

export const canGoBack = (page: OpenPage) => !page.route.isQuit && (stack[0] !== page || !!findHome())

/** A second step back within this time leaves the app, in ms. */
const quitTime = 2000
let quitAskedAt = -quitTime

/**
 * Handles every step back: from the browser, the phone's back key, the swipe from the edge and the title bar. The
 * topmost takes it: a dialog, a page that is still loading, the page itself, or else the stack.
 */
export function goBack() {
  const dialog = shownDialogs().at(-1)
  const page = shownPage()
  // Stepping back doesn't cancel an incoming call.
  const loading = openings.filter(
    ({ mode, cancelled, isCall }) => mode === 'navigateTo' && !cancelled && !isCall && !isCallPage(page),
  )
  // A call that has just appeared takes no taps yet, and no step back either: the user meant the page below.
  if (page?.isCall && dropsTaps()) return ensureHistoryEntry()
  if (dialog) dialog.close()
  else if (loading.length) loading.forEach(cancel)
  else if (page && [...page.listeners.backPress].reverse().some((listener) => listener()))
    $showLog('back taken by page', page.path)
  else if (page && canGoBack(page)) {
    // Cancel the pages that were to follow this one. A call ends here, but pages that are opening below it still open.
    if (!isCallPage(page)) openings.filter(({ isCall }) => !isCall).forEach(cancel)
    page.isCall = false
    if (stack.length > 1) closePage(page)
    else void restartAt(findHome()!)
  }
  // Otherwise the user could only escape the mask by leaving the app.
  else if (feedback.loading?.mask) $hideLoading()
  else if (performance.now() - quitAskedAt < quitTime) return void leaveApp()
  else if (canLeaveApp) {
    quitAskedAt = performance.now()
    $showToast($t('quit', '再次返回退出应用'))
  }
  ensureHistoryEntry()
}

/** Reloads what the current page shows. Resolves when that is done. */
export const refreshCurrentPage = () =>
  Promise.all([...(currentPage()?.listeners.pullDownRefresh ?? [])].map((refresh) => refresh(false)))

export const stopPullDownRefresh = (page = currentPage()) => {
  if (page) page.refreshing = false
}
