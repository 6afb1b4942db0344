import { expect, test, vi } from 'vitest'
import { askPicture } from './camera'

test('an older browser does not tell that its chooser was closed; the next touch does', async () => {
  vi.useFakeTimers()
  const picture = askPicture('album')
  await vi.advanceTimersByTimeAsync(1000)
  window.dispatchEvent(new Event('pointerdown'))
  await vi.advanceTimersByTimeAsync(3000)
  expect(await picture).toBeUndefined()
})
