// What a page, or a component in it, knows of itself. A page's setup is its loading; Vue's onMounted and
// onUnmounted are its being ready and its end.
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
  type WatchSource,
} from 'vue'
import { dropTapsOn } from '@/platform/taps'
import type { Query } from './query'
import { closePage, shownPage, stack, topPage, type OpenPage, type PageEvents, type TitleBar } from './stack'

export const pageKey: InjectionKey<OpenPage> = Symbol('page')

function ownPage() {
  const page = inject(pageKey, undefined)
  if (!page) throw new Error('only inside a page')
  return page
}

/** The values that the page was opened with; records among them are read with `readRecord`. */
export const useQuery = <T extends Query = Query>() => ownPage().query as Partial<T>

/** Whether a link has opened the calling page: it then waits for a tap before it changes anything. */
export const useIsByLink = () => ownPage().byLink

/** Whether the calling part of the page is still open, perhaps below other pages. */
export function useIsOpen() {
  const isOpen = ref(true)
  onScopeDispose(() => void (isOpen.value = false))
  return isOpen
}

/** Whether the user is still at the calling part of the page. A call that covers it will end. */
export function useIsOnTop() {
  const page = ownPage()
  const isOpen = useIsOpen()
  const isKept = ref(false)
  onDeactivated(() => void (isKept.value = true))
  onActivated(() => void (isKept.value = false))
  return computed(() => isOpen.value && !isKept.value && topPage() === page)
}

/** Whether the calling page is the one that shows. */
export function useIsShown() {
  const page = ownPage()
  return computed(() => shownPage() === page)
}

/** Tells whether a call rings or runs on the calling page: it stays above all others as long. */
export function useCallState(isLive: () => boolean) {
  const page = ownPage()
  watch(
    isLive,
    (isCall) => {
      page.isCall = isCall
      // Nobody is seen and heard in a call that they don't see.
      if (isCall || shownPage() !== page || !stack.at(-2)?.isCall) return
      closePage(page)
      // Who taps twice to reject it would hang up the other one, or open its door.
      dropTapsOn()
    },
    { immediate: true },
  )
}

/**
 * Closes the calling page, after `delay` ms when the user should first read something. Where the user has gone
 * meanwhile stays.
 */
export function useClosePage() {
  const page = ownPage()
  return (delay = 0) => void setTimeout(() => closePage(page), delay)
}

/**
 * For a page that can't show anything yet: gives a function that tells the user so and offers to try again. It
 * settles when the user does, by a tap or by pulling the page down.
 */
export function usePageFailure() {
  const page = ownPage()
  onPullDownRefresh(() => page.askAgain?.())
  return () =>
    new Promise<void>((resolve) => {
      // The page may wait for several records.
      const askOthers = page.askAgain
      page.askAgain = () => {
        page.askAgain = undefined
        askOthers?.()
        resolve()
      }
    })
}

/** What the title bar of the calling page has besides its title. */
export function useTitleBar({ back, ...bar }: TitleBar & { back?: () => unknown }) {
  ownPage().bar = bar
  if (back)
    onBackPress(() => {
      void back()
      return true
    })
}

/** Sets the title of the calling page; from outside a page's setup, of the page on top. */
export function setPageTitle(title: string) {
  const page = (hasInjectionContext() && inject(pageKey, undefined)) || topPage()
  if (page) page.title = title
}

/** A title that follows what it is made of, the language included. */
export function usePageTitle(title: WatchSource<string>) {
  const page = ownPage()
  watch(title, (text) => (page.title = text), { immediate: true })
}

function listenTo<Event extends keyof PageEvents>(event: Event) {
  return (listener: PageEvents[Event]) => {
    const listeners = ownPage().listeners[event]
    const listen = () => void listeners.add(listener)
    const rest = () => void listeners.delete(listener)
    listen()
    onScopeDispose(rest)
    // A tab that is kept while another one shows hears nothing.
    onDeactivated(rest)
    onActivated(listen)
  }
}

/**
 * The page shows: when it opens, when the user returns to it, and when the app comes to the foreground. The
 * listener learns whether the user returns.
 */
export const onShow = listenTo('show')
export const onHide = listenTo('hide')
export const onPageScroll = listenTo('scroll')
/** The refresh indicator stays until the returned promise has ended. */
export const onPullDownRefresh = listenTo('pullDownRefresh')
/** A listener that returns true takes the step back for the page itself. */
export const onBackPress = listenTo('backPress')
