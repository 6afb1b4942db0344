// The app as the phone sees it: how it was opened, in front or behind, its back key and its way out.
import { inShell, phoneSystem } from './shell'

/** Lets the browser choose letters, line breaks and reading direction by the language. */
export function setDocumentLanguage(locale: string) {
  document.documentElement.lang = /^(he|iw)/.test(locale) ? 'he' : locale.replace('-cn', '')
}

/** The page address that a link from outside asked for: what follows the "#", or empty. */
export const launchAddress = () => location.hash.slice(1)

/** Links that open the app while it runs, inside the shell; a browser loads the page anew instead. */
export async function onLinkOpened(open: (address: string) => void) {
  if (!inShell) {
    window.addEventListener('hashchange', () => {
      if (location.hash.length > 1) open(launchAddress())
    })
    return
  }
  const { App } = await import('@capacitor/app')
  const tell = (url?: string) => {
    const address = url && /#(.+)$/.exec(url)?.[1]
    if (address) open(address)
  }
  await App.addListener('appUrlOpen', ({ url }) => tell(url))
  tell((await App.getLaunchUrl())?.url)
}

// In a browser the app keeps one history entry of its own above the one that it was loaded with: going back
// to that one is the back key. The address says nothing of the open page, since queries hold personal data.
const guarded = () => history.state === 'app'

export function guardBack() {
  if (!inShell && !guarded()) history.pushState('app', '')
}

/** The phone's back key and the browser's back. */
export async function onBackKey(back: () => void) {
  if (!inShell) {
    let { hash } = location
    window.addEventListener('popstate', () => {
      // A new link typed into the address bar ends here too.
      if (!guarded() && location.hash === hash) back()
      hash = location.hash
    })
    return
  }
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', back)
}

/** A restart forgets the link that the app was opened with, so that loading anew doesn't return to it. */
export function forgetLaunchAddress() {
  if (!inShell && location.hash) history.replaceState(history.state, '', location.pathname + location.search)
}

/** On Android the app goes on in the background; a browser returns to where the user came from. */
export async function leaveApp() {
  if (!inShell) return history.back()
  if (phoneSystem !== 'android') return
  const { App } = await import('@capacitor/app')
  await App.minimizeApp()
}

/** Ends the app. Only where the user has not agreed to anything yet. */
export async function quitApp() {
  const { App } = await import('@capacitor/app')
  await App.exitApp()
}
