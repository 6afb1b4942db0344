// The app as the phone sees it: how it was opened, its back key and how the user leaves it.
import { inShell, phoneSystem } from './shell'
import { readStored, store } from './storage'
import { dropTaps } from './taps'

/** The browser chooses fonts and line breaks by the language. */
export function setDocumentLanguage(locale: string) {
  const isHebrew = /^(he|iw)/.test(locale)
  document.documentElement.lang = isHebrew ? 'he' : locale.replace('-cn', '')
  document.documentElement.dir = isHebrew ? 'rtl' : 'ltr'
}

/** The address from its "#" on, where a link from outside names a page. */
let link = location.hash

/** The address without the link. In full, since a path that begins with two slashes would name another server. */
const ownAddress = () => location.href.split('#')[0]!

/** The page address from the link that opened the app, or an empty string. */
export const launchAddress = () => link.slice(1)

/**
 * False if the phone has reloaded the app's page, which it may have dropped to free memory. Only the first call tells:
 * it marks the page as loaded.
 */
export function isFreshStart() {
  try {
    const isLoadedAnew = sessionStorage.getItem('isLoaded')
    sessionStorage.setItem('isLoaded', '1')
    return !isLoadedAnew
  } catch {
    // A browser that stores nothing has also lost the user's choices, as at a new start.
    return true
  }
}

let openedFromOutside = false
/**
 * Whether the user has opened the app through something that was sent to them: a message, or a link in the shell, even
 * one that names no page. Known shortly after the start.
 */
export const isOpenedFromOutside = () => openedFromOutside
export const markOpenedFromOutside = () => void (openedFromOutside = true)

/** Opens links that arrive while the app runs; inside the shell, also the one that started it. */
export async function onLinkOpened(open: (address: string) => void) {
  if (!inShell) {
    // The user may have followed another link while the app was starting.
    link = location.hash
    window.addEventListener('hashchange', () => {
      // An entry with a state is the app's own: the user has gone back to it.
      if (history.state || !location.hash) return
      link = location.hash
      // The link may contain a visitor's password, and the next user may find it in the history.
      history.replaceState(null, '', ownAddress())
      ensureHistoryEntry()
      open(launchAddress())
    })
    return
  }
  const { App } = await import('@capacitor/app')
  const follow = (url: string) => {
    markOpenedFromOutside()
    // The link may name no page, and only bring up what an earlier one has opened.
    dropTaps()
    // The link may contain a password, so it belongs in the encrypted records, not in the session.
    store('followedLink', url)
    sessionStorage.setItem('followsLink', '1')
    const address = /#(.+)$/.exec(url)?.[1]
    if (address) open(address)
  }
  await App.addListener('appUrlOpen', ({ url }) => follow(url))
  // The link that started the app may not cause an event. `getLaunchUrl` returns it again when the phone reloads the
  // app's page, which it drops to free memory: ignore it then. After a new start, the same link counts again.
  const url = (await App.getLaunchUrl())?.url
  const isFollowed = sessionStorage.getItem('followsLink') && url === readStored('followedLink')
  if (url && !isFollowed) follow(url)
}

/** True right after the user has gone back from the app's own entry, which now lies ahead. */
let isSteppingBack = false

// In a browser, the app keeps one history entry of its own above the one that it was loaded with: going back from it is
// the back key. The address doesn't name the open page, since queries hold personal data. Browsers skip entries that
// were added without a tap, and leave the app. So the entry is added at the first tap, and after each step back the app
// goes forward to it again.
export function ensureHistoryEntry() {
  if (inShell || history.state === 'app') return
  if (isSteppingBack) return history.forward()
  const address = ownAddress()
  // Without the link, which may contain a visitor's password.
  history.replaceState('below', '', address)
  history.pushState('app', '', address)
  // Only now: Safari treats a link to the address that an entry was created with as already open.
  if (link) history.replaceState('app', '', address + link)
}

/** Calls `back` for the phone's back key, the browser's back button and the swipe from the left edge. */
export async function onBackKey(back: () => void) {
  if (!inShell) {
    window.addEventListener('click', ensureHistoryEntry, { capture: true })
    window.addEventListener('popstate', () => {
      isSteppingBack = history.state === 'below'
      if (isSteppingBack) back()
      isSteppingBack = false
    })
    return
  }
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', back)
  // Browsers handle this swipe themselves.
  const { onEdgeSwipe } = await import('./edgeSwipe')
  onEdgeSwipe(back)
}

/** Forgets the link that the app was opened with, so that a reload doesn't return to it. */
export function forgetLaunchAddress() {
  if (!link) return
  link = ''
  history.replaceState(history.state, '', ownAddress())
}

/** False on an iPhone, where only the user can leave an app. */
export const canLeaveApp = !inShell || phoneSystem === 'android'

/**
 * On Android the app moves to the background; a browser returns to the page that the user came from. Returns false if
 * the app can't be left.
 */
export async function leaveApp() {
  if (!inShell) {
    history.go(history.state === 'app' ? -2 : -1)
    return true
  }
  if (!canLeaveApp) return false
  const { App } = await import('@capacitor/app')
  await App.minimizeApp()
  return true
}

/** Ends the app. Only for users who haven't accepted the privacy policy. */
export async function quitApp() {
  const { App } = await import('@capacitor/app')
  await App.exitApp()
}
