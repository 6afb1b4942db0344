const edge = 10
const shortest = 50

/** How far a finger is from the edge beside the back arrow: in Hebrew, that is the right one. */
const fromEdge = ({ clientX }: Touch) =>
  document.documentElement.dir === 'rtl' ? innerWidth - clientX : clientX

/** Calls `back` when a finger swipes from that edge into the screen. */
export function onEdgeSwipe(back: () => void) {
  let start: Touch | undefined
  document.addEventListener('touchstart', ({ changedTouches }) => (start = changedTouches[0]), {
    passive: true,
  })
  document.addEventListener('touchend', ({ changedTouches: [end] }) => {
    if (!start || !end || fromEdge(start) > edge) return
    if (fromEdge(end) - fromEdge(start) > shortest && Math.abs(end.clientY - start.clientY) <= shortest)
      back()
  })
}
