import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { afterTap } from './taps'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test.each([
  ['a tap', ['pointerup', 'click'], 0, ['tapped', 'changed']],
  ['a finger that rolls the page', ['pointercancel'], 0, ['changed']],
  ['a finger that lifts elsewhere', ['pointerup'], 300, ['changed']],
  ['a finger that rests', [], 2000, ['changed']],
])('what comes during %s waits for its end', async (_, events, time, order) => {
  const seen: string[] = []
  const button = document.body.appendChild(document.createElement('button'))
  button.addEventListener('click', () => seen.push('tapped'))
  const tell = (type: string) => button.dispatchEvent(new Event(type, { bubbles: true }))

  tell('pointerdown')
  void afterTap().then(() => seen.push('changed'))
  events.forEach(tell)
  if (time) {
    await vi.advanceTimersByTimeAsync(time - 1)
    expect(seen).toEqual([])
  }
  await vi.advanceTimersByTimeAsync(1)
  expect(seen).toEqual(order)
})

test('what comes while somebody taps a disabled button on and on comes all the same', async () => {
  const tell = (type: string) => document.body.dispatchEvent(new Event(type, { bubbles: true }))
  const goOn = vi.fn()
  tell('pointerdown')
  void afterTap().then(goOn)
  for (let taps = 0; taps < 10; taps++) {
    tell('pointerup')
    await vi.advanceTimersByTimeAsync(200)
    tell('pointerdown')
  }
  expect(goOn).toHaveBeenCalled()
})

test.each([
  ['presses the button below it', [], 1],
  ['and then slides the menu aside presses nothing', ['touchmove'], 0],
])('a finger that rests %s', (_, events, presses) => {
  const button = document.body.appendChild(document.createElement('button'))
  const press = vi.fn()
  button.addEventListener('click', press)
  document.elementFromPoint = () => button
  const changedTouches = [{ clientX: 0, clientY: 0 }]
  const tell = (type: string) =>
    button.dispatchEvent(Object.assign(new Event(type, { bubbles: true }), { changedTouches }))
  ;['pointerdown', 'contextmenu', ...events, 'touchend'].forEach(tell)
  expect(press).toHaveBeenCalledTimes(presses)
})

test.each([
  ['again after a moment is heard', [400, 400], true],
  ['on and on, as in the game that lay there before, is not', [400, 150, 200, 200], false],
])('who returns to the app in a browser and taps %s', async (_, pauses, isHeard) => {
  document.dispatchEvent(new Event('visibilitychange'))
  for (const pause of pauses) {
    await vi.advanceTimersByTimeAsync(pause)
    window.dispatchEvent(new Event('pointerdown'))
  }
  expect(document.body.className).toBe(isHeard ? '' : 'rests')
})
