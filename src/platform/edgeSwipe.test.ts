import { expect, test, vi } from 'vitest'
import { onEdgeSwipe } from './edgeSwipe'

const back = vi.fn()
onEdgeSwipe(back)

const touch = (type: string, [clientX, clientY]: number[]) =>
  document.dispatchEvent(Object.assign(new Event(type), { changedTouches: [{ clientX, clientY }] }))

test.each([
  [[10, 300], [61, 350], 1],
  [[11, 300], [200, 300], 0],
  [[5, 300], [55, 300], 0],
  [[5, 300], [300, 351], 0],
])('a swipe from %j to %j goes %i steps back', (from, to, steps) => {
  back.mockClear()
  touch('touchstart', from)
  touch('touchend', to)
  expect(back).toHaveBeenCalledTimes(steps)
})
