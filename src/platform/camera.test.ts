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

test('a touch before a slow chooser comes does not take away what is chosen there', async () => {
  vi.useFakeTimers()
  const ended = vi.fn()
  void askPicture('album').then(ended)
  const touch = async () => {
    await vi.advanceTimersByTimeAsync(1000)
    window.dispatchEvent(new Event('pointerdown'))
    await vi.advanceTimersByTimeAsync(3000)
  }
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  await touch()
  expect(ended).not.toHaveBeenCalled()
  hidden.mockReturnValue(false)
  await touch()
  expect(ended).toHaveBeenCalled()
})
