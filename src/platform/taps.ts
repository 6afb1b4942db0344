// A tap presses what lies under the finger when it lifts. Changes to the page therefore `waitForTapEnd`, so that the tap
// neither gets lost nor presses something else.
import { inShell } from './shell'
import { wait } from './wait'

/** The browser reports a tap up to this long after the finger has lifted, in ms. */
const tapDelay = 300
/** A finger that stays down longer isn't tapping, in ms. */
const longestTap = 2000

/** The second tap of a double tap comes at most this long after the first, in ms. */
export const doubleTap = 600
/** Resolves when a double tap is over. Until then, the second tap could repeat the action or press another row. */
export const waitForDoubleTapEnd = () => wait(doubleTap)

let isPressed = false
let end: ReturnType<typeof setTimeout> | undefined
const callbacks: (() => void)[] = []

function endTap() {
  clearTimeout(end)
  isPressed = false
  callbacks.splice(0).forEach((goOn) => goOn())
}
function endIn(time: number) {
  clearTimeout(end)
  end = setTimeout(endTap, time)
}

const listen = (
  type: 'pointerdown' | 'pointerup' | 'pointercancel' | 'touchmove' | 'click',
  listener: () => void,
) => window.addEventListener(type, listener, { capture: true, passive: true })

/**
 * When a finger rests for half a second, Chromium looks for text to select and drops the tap. On these elements, it
 * still counts as a tap.
 */
const pressable = 'button, [role="button"], [role="switch"]'
let longPressed: HTMLElement | null = null

listen('pointerdown', () => {
  isPressed = true
  longPressed = null
  endIn(longestTap)
})
listen('pointerup', () => isPressed && endIn(tapDelay))
listen('pointercancel', endTap)
// What the tap itself changes doesn't wait; the waiting changes follow right after it.
listen('click', () => {
  isPressed = false
  endIn(0)
})
// While a finger drags the menu or pulls the page, the same button stays under it: that is no tap.
listen('touchmove', () => void (longPressed = null))
// A component that uses the long press itself prevents the context menu.
window.addEventListener('contextmenu', ({ target, defaultPrevented }) => {
  longPressed = defaultPrevented ? null : (target as Element).closest<HTMLElement>(pressable)
})
window.addEventListener('touchend', ({ changedTouches: [finger], defaultPrevented }) => {
  if (!longPressed || !finger || !isPressed || defaultPrevented) return
  if (longPressed.contains(document.elementFromPoint(finger.clientX, finger.clientY))) longPressed.click()
  longPressed = null
})

let changedAt = -Infinity
/** Call this after a tap has removed what lay under the finger: a second tap would press what is there now. */
export const dropSecondTap = () => void (changedAt = performance.now())

let appearedAt = -Infinity
let dropUntil = -Infinity
let dropTimer: ReturnType<typeof setTimeout> | undefined
function dropTapsFor(time: number) {
  const { classList } = document.body
  classList.add('rests')
  dropUntil = performance.now() + time
  clearTimeout(dropTimer)
  dropTimer = setTimeout(() => classList.remove('rests'), time)
}
/**
 * Call this when something appears that the user hasn't asked for. A tap right afterwards, and further taps without a
 * pause, were meant for what was there before.
 */
export function dropTaps(time = 800) {
  appearedAt = performance.now()
  dropTapsFor(time)
}
/** Whether taps are being dropped now. */
export const dropsTaps = () => document.body.classList.contains('rests')
listen('pointerdown', () => {
  const now = performance.now()
  if (now < dropUntil && now < appearedAt + 2000) dropTapsFor(Math.max(dropUntil - now, 300))
})
// In a browser, another site's page in front of the app may close between two taps, and the second would open a door
// behind it. Ignore taps only briefly: usually the user just returns and knows where the button is.
if (!inShell)
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'visible') dropTaps(doubleTap)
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
export const waitForTapEnd = () =>
  isPressed
    ? new Promise<void>((goOn) => {
        callbacks.push(goOn)
        setTimeout(goOn, longestTap)
      })
    : Promise.resolve()
