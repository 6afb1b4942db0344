// Web pages inside the app.
import { inShell } from './shell'
import { dropTaps } from './taps'

/** The complete address, or undefined if the text isn't the address of a web page. */
export function webAddress(text: string): string | undefined {
  try {
    const { protocol, href } = new URL(text, location.href)
    return /^https?:$/.test(protocol) ? href : undefined
  } catch {
    return
  }
}

/** Whether the address contains another one, perhaps encoded again, to which the page may redirect. */
export const hasNestedAddress = (address: string) =>
  [...new URLSearchParams(address.replace(/[?#]/g, '&')).values()].some((value) =>
    /^((https?|javascript|data)(:|%(25)*3a)|([\\/]|%(25)*(2f|5c)){2})/i.test(value.replace(/[^!-~]/g, '')),
  )

let isLocked = false

/**
 * The shell exposes its plug-ins to every frame. So inside the shell, frames may only load pages from these servers,
 * even after a redirect.
 */
export function onlyFrame(servers: ReadonlySet<string>) {
  if (!inShell || isLocked) return
  isLocked = true
  const policy = document.createElement('meta')
  policy.httpEquiv = 'Content-Security-Policy'
  policy.content = `frame-src ${[...servers].join(' ') || "'none'"}`
  document.head.append(policy)
}

/**
 * Opens a page in a tab of the phone's browser, which covers the app and has no access to it. In a web view of the app,
 * any page could use the app's camera, microphone and position without asking. Resolves when the tab is closed.
 */
export async function openBrowserTab(address: string, signal: AbortSignal) {
  const { DefaultSystemBrowserOptions: options, InAppBrowser } = await import('@capacitor/inappbrowser')
  if (signal.aborted) return
  await InAppBrowser.openInSystemBrowser({ url: address, options })
  let close!: () => void
  const closed = new Promise<void>((resolve) => (close = resolve))
  // Not earlier: the closing of the previous tab would count for this one.
  const listener = await InAppBrowser.addListener('browserClosed', close)
  const end = () => void InAppBrowser.close().then(close, close)
  if (signal.aborted) end()
  else signal.addEventListener('abort', end)
  await closed
  // The page may have closed the tab between two taps.
  dropTaps()
  signal.removeEventListener('abort', end)
  await listener.remove()
}

/**
 * Calls `onMessage` with each message that the page in the frame posts, as long as it comes from the server of
 * `address`. Returns a function that stops this.
 */
export function onFrameMessage(
  frame: HTMLIFrameElement,
  address: string,
  onMessage: (message: unknown) => void,
) {
  const { origin } = new URL(address)
  const receive = (event: MessageEvent) => {
    if (event.source === frame.contentWindow && event.origin === origin) onMessage(event.data)
  }
  window.addEventListener('message', receive)
  return () => window.removeEventListener('message', receive)
}
