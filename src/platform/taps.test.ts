import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { waitForTapEnd } from './taps'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test.each([
  ['a tap', ['pointerup', 'click'], 0, ['tapped', 'changed']],
  ['a scroll', ['pointercancel'], 0, ['changed']],
  ['a touch that causes no click', ['pointerup'], 300, ['changed']],
  ['a long press, but for 2 seconds at most', [], 2000, ['changed']],
])('a page change waits for the end of %s', async (_, events, time, order) => {
  const seen: string[] = []
  const button = document.body.appendChild(document.createElement('button'))
  button.addEventListener('click', () => seen.push('tapped'))
  const tell = (type: string) => button.dispatchEvent(new Event(type, { bubbles: true }))

  tell('pointerdown')
  void waitForTapEnd().then(() => seen.push('changed'))
  events.forEach(tell)
  if (time) {
    await vi.advanceTimersByTimeAsync(time - 1)
    expect(seen).toEqual([])
  }
  await vi.advanceTimersByTimeAsync(1)
  expect(seen).toEqual(order)
})

test('a page change goes ahead even if the user keeps tapping a disabled button', async () => {
  const tell = (type: string) => document.body.dispatchEvent(new Event(type, { bubbles: true }))
  const goOn = vi.fn()
  tell('pointerdown')
  void waitForTapEnd().then(goOn)
  for (let taps = 0; taps < 10; taps++) {
    tell('pointerup')
    await vi.advanceTimersByTimeAsync(200)
    tell('pointerdown')
  }
  expect(goOn).toHaveBeenCalled()
})

test.each([
  ['presses the button under the finger', [], 1],
  ['that drags the menu aside presses nothing', ['touchmove'], 0],
])('a long press %s', (_, events, presses) => {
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
  ['accepts taps again after a short pause', [400, 400], true],
  ['ignores taps that continue without a pause', [400, 150, 200, 200], false],
])('when the user returns to the browser tab, the app %s', async (_, pauses, isHeard) => {
  document.dispatchEvent(new Event('visibilitychange'))
  for (const pause of pauses) {
    await vi.advanceTimersByTimeAsync(pause)
    window.dispatchEvent(new Event('pointerdown'))
  }
  expect(document.body.className).toBe(isHeard ? '' : 'rests')
})
