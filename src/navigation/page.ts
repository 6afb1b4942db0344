// What a page and the components in it can use. A page loads in its setup; Vue's onMounted and onUnmounted tell when it
// is ready and when it closes.
import {
  computed,
  hasInjectionContext,
  inject,
  onActivated,
  onDeactivated,
  onScopeDispose,
  ref,
  watch,
  type InjectionKey,
} from 'vue'
import { dropTaps } from '@/platform/taps'
import type { Query } from './query'
import { shownPage, stack, currentPage, type OpenPage, type PageEvents, type TitleBar } from './stack'
import { closePage } from './navigate'

export const pageKey: InjectionKey<OpenPage> = Symbol('page')

/** The page of the calling component. Undefined outside a component's setup. */
export const callingPage = () => (hasInjectionContext() ? inject(pageKey, undefined) : undefined)

function ownPage() {
  const page = callingPage()
  if (!page) throw new Error('only inside a page')
  return page
}

/** The values that the page was opened with. Read the records among them with `readRecord`. */
export const useQuery = <T extends Query = Query>() => ownPage().query as Partial<T>

/** Whether a link has opened the calling page. Such a page must wait for a tap before it changes anything. */
export const useIsByLink = () => ownPage().byLink

/** Whether the calling component still exists, perhaps below other pages. */
export function useIsAlive() {
  const isAlive = ref(true)
  onScopeDispose(() => void (isAlive.value = false))
  return isAlive
}

/** Whether the user is still at the calling component. A call on top of it doesn't count: it will end. */
export function useIsHere() {
  const page = ownPage()
  const isAlive = useIsAlive()
  const isDeactivated = ref(false)
  onDeactivated(() => void (isDeactivated.value = true))
  onActivated(() => void (isDeactivated.value = false))
  return computed(() => isAlive.value && !isDeactivated.value && currentPage() === page)
}

/** Whether the calling page is the visible one. */
export function useIsShown() {
  const page = ownPage()
  return computed(() => shownPage() === page)
}

/** Marks the calling page as a call while `isLive()` is true: it then stays above all other pages. */
export function useCallState(isLive: () => boolean) {
  const page = ownPage()
  watch(
    isLive,
    (isCall) => {
      page.isCall = isCall
      // If another call runs below, return to it: users must see a call in which they are seen and heard.
      if (isCall || shownPage() !== page || !stack.at(-2)?.isCall) return
      closePage(page)
      // The second of two taps to reject this call would hang up the other one, or open its door.
      dropTaps()
    },
    { immediate: true },
  )
}

/**
 * Returns a function that closes the calling page, after `delay` ms if the user should first read something. Pages that
 * the user has opened in the meantime stay.
 */
export function useClosePage() {
  const page = ownPage()
  return (delay = 0) => void setTimeout(() => closePage(page), delay)
}

/**
 * For a page that can't show anything yet: returns a function that tells the user so and offers to try again. It
 * resolves when the user does, by a tap or by pulling down the page.
 */
export function usePageFailure() {
  const page = ownPage()
  onPullDownRefresh(() => page.retry?.())
  return () =>
    new Promise<void>((resolve) => {
      // The page may be waiting for several records.
      const retryOthers = page.retry
      page.retry = () => {
        page.retry = undefined
        retryOthers?.()
        resolve()
      }
    })
}

/** Sets what the title bar of the calling page has besides its title. `back` replaces the step back. */
export function useTitleBar({ back, ...bar }: TitleBar & { back?: () => unknown }) {
  ownPage().bar = bar
  if (back)
    onBackPress(() => {
      void back()
      return true
    })
}

/** Replaces the title that the calling page has from its route. */
export const setPageTitle = (title: string) => void (ownPage().title = title)

function listenTo<Event extends keyof PageEvents>(event: Event) {
  return (listener: PageEvents[Event]) => {
    const listeners = ownPage().listeners[event]
    const listen = () => void listeners.add(listener)
    const stop = () => void listeners.delete(listener)
    listen()
    onScopeDispose(stop)
    // A tab that is kept while another one shows gets no events.
    onDeactivated(stop)
    onActivated(listen)
  }
}

/**
 * Called when the page opens, when the user returns to it, and when the app comes to the foreground. The argument is
 * false when the page opens.
 */
export const onShow = listenTo('show')
export const onHide = listenTo('hide')
export const onPageScroll = listenTo('scroll')
/** The refresh indicator stays until the listener's promise has settled. */
export const onPullDownRefresh = listenTo('pullDownRefresh')
/** A listener that returns true handles the step back itself. */
export const onBackPress = listenTo('backPress')
