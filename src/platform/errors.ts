/**
 * Hears of each error of the app's own that nobody has caught, also in a promise that nobody waited for. What the
 * browser refuses, such as a sound before the first tap, is none.
 */
export function onLostError(listener: (error: unknown) => void) {
  window.addEventListener('error', ({ error }) => error && listener(error))
  window.addEventListener('unhandledrejection', ({ reason }) => {
    if (!(reason instanceof DOMException)) listener(reason)
  })
}
