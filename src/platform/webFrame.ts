// Web pages inside the app.
import { inShell } from './shell'

/** The whole address, or nothing where the text is no address of a web page. */
export function webAddress(text: string): string | undefined {
  try {
    const { protocol, href } = new URL(text, location.href)
    return /^https?:$/.test(protocol) ? href : undefined
  } catch {
    return
  }
}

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
 * Shows a page in a web view of its own, which covers the app and can't reach into it. Ends when the user or the signal
 * closes it.
 */
export async function openWebView(address: string, closeText: string, signal: AbortSignal) {
  const { DefaultWebViewOptions, InAppBrowser } = await import('@capacitor/inappbrowser')
  const options = {
    ...DefaultWebViewOptions,
    closeButtonText: closeText,
    // On an iPhone these would empty the app's own cache too.
    clearCache: false,
    clearSessionCache: false,
  }
  let close!: () => void
  const closed = new Promise<void>((resolve) => (close = resolve))
  const listener = await InAppBrowser.addListener('browserClosed', close)
  const end = () => void InAppBrowser.close().then(close, close)
  try {
    if (signal.aborted) return
    await InAppBrowser.openInWebView({ url: address, options })
    if (signal.aborted) end()
    else signal.addEventListener('abort', end)
    await closed
  } finally {
    signal.removeEventListener('abort', end)
    await listener.remove()
  }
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
