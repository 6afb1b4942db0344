// The app as the phone sees it: how it was opened, in front or behind, its back key and its way out.
import { inShell, phoneSystem } from './shell'
import { readStored, store } from './storage'
import { dropTapsOn } from './taps'

/** Lets the browser choose letters, line breaks and reading direction by the language. */
export function setDocumentLanguage(locale: string) {
  const isHebrew = /^(he|iw)/.test(locale)
  document.documentElement.lang = isHebrew ? 'he' : locale.replace('-cn', '')
  document.documentElement.dir = isHebrew ? 'rtl' : 'ltr'
}

/** What follows the "#" in the address, where a link from outside names a page. */
let link = location.hash

/** Whole: a path that begins with two slashes would name another server. */
const ownAddress = () => location.href.split('#')[0]!

/** The page address that a link from outside asked for, or empty. */
export const launchAddress = () => link.slice(1)

/** False where the phone loads the app's page anew, which it may have dropped for want of memory. */
export function isStartedByUser() {
  try {
    const isLoadedAnew = sessionStorage.getItem('isLoaded')
    sessionStorage.setItem('isLoaded', '1')
    return !isLoadedAnew
  } catch {
    // A browser that keeps nothing has forgotten the user's choices, too.
    return true
  }
}

let isOnErrand = false
/**
 * Whether the user has opened the app for something that somebody else has sent: a link in the shell, also one that names
 * no page, or a message. Known a moment after the start.
 */
export const hasErrand = () => isOnErrand
export const noteErrand = () => void (isOnErrand = true)

/** Links that arrive while the app runs; inside the shell, the one that opened it too. */
export async function onLinkOpened(open: (address: string) => void) {
  if (!inShell) {
    // One may have come while the app was starting.
    link = location.hash
    window.addEventListener('hashchange', () => {
      // An entry with a state is the app's own, to which the user went back.
      if (history.state || !location.hash || location.hash === link) return
      link = location.hash
      // It may hold a visitor's password, and the next user's finger may find the entry.
      history.replaceState(null, '', ownAddress())
      guardBack()
      open(launchAddress())
    })
    return
  }
  const { App } = await import('@capacitor/app')
  const follow = (url: string) => {
    noteErrand()
    // It may name no page, and show what an earlier one has opened.
    dropTapsOn()
    store('followedLink', url)
    sessionStorage.setItem('followsLink', '1')
    const address = /#(.+)$/.exec(url)?.[1]
    if (address) open(address)
  }
  await App.addListener('appUrlOpen', ({ url }) => follow(url))
  // It may not have been announced. The phone still names it hours later, when it loads the page of the app anew that it
  // has dropped for want of memory; at the next start the same link is the user's wish again.
  const url = (await App.getLaunchUrl())?.url
  const isFollowed = sessionStorage.getItem('followsLink') && url === readStored('followedLink')
  if (url && !isFollowed) follow(url)
}

/** The user has just gone back from the app's own entry, which lies ahead. */
let stepsBack = false

// In a browser the app keeps one history entry of its own above the one that it was loaded with: going back
// to that one is the back key. The address says nothing of the open page, since queries hold personal data.
// Browsers pass over what is added without a tap, and leave the app: it comes with the first one, and each step back
// leads forward again.
export function guardBack() {
  if (inShell || history.state === 'app') return
  if (stepsBack) return history.forward()
  const address = ownAddress()
  // Without the link, which may hold a visitor's password.
  history.replaceState('below', '', address)
  history.pushState('app', '', address)
  // Not at once: Safari takes a link to an entry's first address for one that is open already.
  if (link) history.replaceState('app', '', address + link)
}

/** The phone's back key, the browser's back and the swipe from the left edge. */
export async function onBackKey(back: () => void) {
  if (!inShell) {
    window.addEventListener('click', guardBack, { capture: true })
    window.addEventListener('popstate', () => {
      stepsBack = history.state === 'below'
      if (stepsBack) back()
      stepsBack = false
    })
    return
  }
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', back)
  // Browsers go back at this swipe by themselves.
  const { onEdgeSwipe } = await import('./edgeSwipe')
  onEdgeSwipe(back)
}

/** Forgets the link that the app was opened with, so that loading anew doesn't return to it. */
export function forgetLaunchAddress() {
  if (!link) return
  link = ''
  history.replaceState(history.state, '', ownAddress())
}

/**
 * On Android the app goes on in the background; a browser returns to where the user came from. False on an iPhone,
 * where only the user can leave an app.
 */
export async function leaveApp() {
  if (!inShell) {
    history.go(history.state === 'app' ? -2 : -1)
    return true
  }
  if (phoneSystem !== 'android') return false
  const { App } = await import('@capacitor/app')
  await App.minimizeApp()
  return true
}

/** Ends the app. Only where the user has not agreed to anything yet. */
export async function quitApp() {
  const { App } = await import('@capacitor/app')
  await App.exitApp()
}
