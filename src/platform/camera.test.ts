import { expect, test, vi } from 'vitest'
import { askPicture } from './camera'

test('in an older browser, the next touch after the user has closed the file picker ends the wait', async () => {
  vi.useFakeTimers()
  const picture = askPicture('album')
  await vi.advanceTimersByTimeAsync(1000)
  window.dispatchEvent(new Event('pointerdown'))
  await vi.advanceTimersByTimeAsync(3000)
  expect(await picture).toBeUndefined()
})

test('in an older browser, a touch before a slow file picker opens doesn’t cancel the choice', async () => {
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
