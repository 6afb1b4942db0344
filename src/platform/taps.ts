// A tap presses what lies under the finger when it lifts. Changes to the page wait for the end of a tap (`afterTap`),
// so that the tap neither gets lost nor presses something else.
import { inShell } from './shell'
import { wait } from './wait'

/** The browser reports a tap up to this long after the finger has lifted, in ms. */
const tapDelay = 300
/** A finger that stays down longer isn't tapping, in ms. */
const longest = 2000

/** The second tap of a double tap comes at most this long after the first, in ms. */
export const doubleTap = 600
/** Resolves when a double tap is over. Until then, the second tap could repeat the action or press another row. */
export const afterDoubleTap = () => wait(doubleTap)

let isPressed = false
let end: ReturnType<typeof setTimeout> | undefined
const waiting: (() => void)[] = []

function letGo() {
  clearTimeout(end)
  isPressed = false
  waiting.splice(0).forEach((goOn) => goOn())
}
function endIn(time: number) {
  clearTimeout(end)
  end = setTimeout(letGo, time)
}

const listen = (
  type: 'pointerdown' | 'pointerup' | 'pointercancel' | 'touchmove' | 'click',
  listener: () => void,
) => window.addEventListener(type, listener, { capture: true, passive: true })

/**
 * When a finger rests for half a second, Chromium looks for text to select and drops the tap. On these elements, it
 * still counts as a tap.
 */
const pressed = 'button, [role="button"], [role="switch"]'
let held: HTMLElement | null = null

listen('pointerdown', () => {
  isPressed = true
  held = null
  endIn(longest)
})
listen('pointerup', () => isPressed && endIn(tapDelay))
listen('pointercancel', letGo)
// What the tap itself changes doesn't wait; the waiting changes follow right after it.
listen('click', () => {
  isPressed = false
  endIn(0)
})
// While a finger drags the menu or pulls the page, the same button stays under it: that is no tap.
listen('touchmove', () => void (held = null))
// A component that uses the long press itself prevents the context menu.
window.addEventListener('contextmenu', ({ target, defaultPrevented }) => {
  held = defaultPrevented ? null : (target as Element).closest<HTMLElement>(pressed)
})
window.addEventListener('touchend', ({ changedTouches: [finger], defaultPrevented }) => {
  if (!held || !finger || !isPressed || defaultPrevented) return
  if (held.contains(document.elementFromPoint(finger.clientX, finger.clientY))) held.click()
  held = null
})

let changedAt = -Infinity
/** Call this after a tap has removed what lay under the finger: a second tap would press what is there now. */
export const dropSecondTap = () => void (changedAt = performance.now())

let cameAt = -Infinity
let wakesAt = -Infinity
let waking: ReturnType<typeof setTimeout> | undefined
function dropTapsFor(time: number) {
  const { classList } = document.body
  classList.add('rests')
  wakesAt = performance.now() + time
  clearTimeout(waking)
  waking = setTimeout(() => classList.remove('rests'), time)
}
/**
 * Call this when something appears that the user hasn't asked for. A tap right afterwards, and further taps without a
 * pause, were meant for what was there before.
 */
export function dropTapsOn(time = 800) {
  cameAt = performance.now()
  dropTapsFor(time)
}
listen('pointerdown', () => {
  const now = performance.now()
  if (now < wakesAt && now < cameAt + 2000) dropTapsFor(Math.max(wakesAt - now, 300))
})
// In a browser, another site's page in front of the app may close between two taps, and the second would open a door
// behind it. Ignore taps only briefly: usually the user just returns and knows where the button is.
if (!inShell)
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'visible') dropTapsOn(doubleTap)
  })

window.addEventListener(
  'click',
  (event) => {
    // Clicks by the app's own code, such as the one that opens the photo picker, aren't taps.
    if (!event.isTrusted || performance.now() - changedAt > 300) return
    event.preventDefault()
    event.stopPropagation()
  },
  true,
)

/** Resolves when no tap is under way, but after 2 s at the latest, even if the user keeps tapping. */
export const afterTap = () =>
  isPressed
    ? new Promise<void>((goOn) => {
        waiting.push(goOn)
        setTimeout(goOn, longest)
      })
    : Promise.resolve()
