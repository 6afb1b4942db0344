// Web pages inside the app.

/** The whole address, or nothing where the text is no address of a web page. */
export function webAddress(text: string): string | undefined {
  try {
    const { protocol, href } = new URL(text, location.href)
    return /^https?:$/.test(protocol) ? href : undefined
  } catch {
    return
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
