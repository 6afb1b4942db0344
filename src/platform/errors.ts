/**
 * Calls the listener with each uncaught error of the app itself, also from promises. Errors raised by the browser, as
 * for a sound before the first tap, don't count.
 */
export function onLostError(listener: (error: unknown) => void) {
  window.addEventListener('error', ({ error }) => error && listener(error))
  window.addEventListener('unhandledrejection', ({ reason }) => {
    if (!(reason instanceof DOMException)) listener(reason)
  })
}
