// Web pages inside the app.
import { inShell } from './shell'
import { dropTapsOn } from './taps'

/** The whole address, or nothing where the text is no address of a web page. */
export function webAddress(text: string): string | undefined {
  try {
    const { protocol, href } = new URL(text, location.href)
    return /^https?:$/.test(protocol) ? href : undefined
  } catch {
    return
  }
}

/** Whether the page is handed another address, such as a file's: it may lead on there. Senders may have encoded it again. */
export const leadsOn = (address: string) =>
  [...new URLSearchParams(address.replace(/[?#]/g, '&')).values()].some((value) =>
    /^((https?|javascript|data)(:|%(25)*3a)|([\\/]|%(25)*(2f|5c)){2})/i.test(value.replace(/[^!-~]/g, '')),
  )

let isLocked = false

/**
 * The shell offers itself to every frame, so there only pages of these servers may fill one, also when such a page
 * leads on to another.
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
 * Shows a page in a tab of the phone's browser, which covers the app and can't reach into it. In a web view of the app's
 * own, any page would have its camera, its microphone and its place without a question. Ends when the user or the signal
 * closes it.
 */
export async function openBrowserTab(address: string, signal: AbortSignal) {
  const { DefaultSystemBrowserOptions: options, InAppBrowser } = await import('@capacitor/inappbrowser')
  if (signal.aborted) return
  await InAppBrowser.openInSystemBrowser({ url: address, options })
  let close!: () => void
  const closed = new Promise<void>((resolve) => (close = resolve))
  // Not sooner: the end of the tab before would count as this one's.
  const listener = await InAppBrowser.addListener('browserClosed', close)
  const end = () => void InAppBrowser.close().then(close, close)
  if (signal.aborted) end()
  else signal.addEventListener('abort', end)
  await closed
  // The page may have closed it between two taps.
  dropTapsOn()
  signal.removeEventListener('abort', end)
  await listener.remove()
}

/** Hands on what the page in the frame posts, while it still comes from the server of `address`. */
export function onFrameMessage(frame: HTMLIFrameElement, address: string, tell: (message: unknown) => void) {
  const { origin } = new URL(address)
  const hear = (event: MessageEvent) => {
    if (event.source === frame.contentWindow && event.origin === origin) tell(event.data)
  }
  window.addEventListener('message', hear)
  return () => window.removeEventListener('message', hear)
}
