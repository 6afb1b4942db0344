const edge = 10
const shortest = 50

/** Calls `back` when a finger swipes from the left edge into the screen. */
export function onEdgeSwipe(back: () => void) {
  let start: Touch | undefined
  document.addEventListener('touchstart', ({ changedTouches }) => (start = changedTouches[0]), {
    passive: true,
  })
  document.addEventListener('touchend', ({ changedTouches: [end] }) => {
    if (!start || !end || start.clientX > edge) return
    if (end.clientX - start.clientX > shortest && Math.abs(end.clientY - start.clientY) <= shortest) back()
  })
}
