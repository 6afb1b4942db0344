// A tap counts for what lies under the finger when it lifts. What comes meanwhile waits, so that a tap is neither lost
// nor meant for something else.
import { inShell } from './shell'

/** The browser tells of the tap up to this long after the finger has lifted, if it was one. */
const tapDelay = 300
/** Whoever rests longer doesn't tap. */
const longest = 2000

/** So long after the first tap may the second of two come, in ms. */
export const doubleTap = 600
/** For what stays below the finger: a button that would do the same once more, or another row. */
export const afterDoubleTap = () => new Promise<void>((over) => setTimeout(over, doubleTap))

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

/** Where a finger rests for half a second Chromium looks for words to mark, and drops the tap. Here it counts as well. */
const pressed = 'button, [role="button"], [role="switch"]'
let held: HTMLElement | null = null

listen('pointerdown', () => {
  isPressed = true
  held = null
  endIn(longest)
})
listen('pointerup', () => isPressed && endIn(tapDelay))
listen('pointercancel', letGo)
// What the tap itself does needn't wait, but comes first.
listen('click', () => {
  isPressed = false
  endIn(0)
})
// What follows the finger, such as the menu or a pulled page, would still have the button below it.
listen('touchmove', () => void (held = null))
// Whoever does something else with a finger that rests prevents the menu.
window.addEventListener('contextmenu', ({ target, defaultPrevented }) => {
  held = defaultPrevented ? null : (target as Element).closest<HTMLElement>(pressed)
})
window.addEventListener('touchend', ({ changedTouches: [finger], defaultPrevented }) => {
  if (!held || !finger || !isPressed || defaultPrevented) return
  if (held.contains(document.elementFromPoint(finger.clientX, finger.clientY))) held.click()
  held = null
})

let changedAt = -Infinity
/** After a tap has removed what lay below the finger: the second of two would press what has taken its place. */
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
/** Something has come to sight that nobody here has asked for: who taps at once, or on and on, means what was there before. */
export function dropTapsOn(time = 800) {
  cameAt = performance.now()
  dropTapsFor(time)
}
listen('pointerdown', () => {
  const now = performance.now()
  if (now < wakesAt && now < cameAt + 2000) dropTapsFor(Math.max(wakesAt - now, 300))
})
// In a browser, a stranger's page may close between two taps, so that the next one would open a door in the app behind it.
// Most often somebody is just back, who knows where the button is.
if (!inShell)
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'visible') dropTapsOn(doubleTap)
  })

window.addEventListener(
  'click',
  (event) => {
    // What the app itself clicks, as to open the phone's photos, is no tap.
    if (!event.isTrusted || performance.now() - changedAt > 300) return
    event.preventDefault()
    event.stopPropagation()
  },
  true,
)

/** Settles once no tap is under way, and soon also for somebody who taps on and on. */
export const afterTap = () =>
  isPressed
    ? new Promise<void>((goOn) => {
        waiting.push(goOn)
        setTimeout(goOn, longest)
      })
    : Promise.resolve()
