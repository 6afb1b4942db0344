import { expect, test, vi } from 'vitest'
import { chatSignInCode } from './chatApp'
import { appVisible } from './visibility'

vi.mock('./shell', () => ({ inShell: true, simulatesPhone: false, phoneSystem: 'ios' }))
vi.mock('./shellPlugin', () => ({ shellPlugin: () => ({ signIn: () => new Promise(() => {}) }) }))

test('the chat app’s sign-in fails when the user comes back without an answer', async () => {
  vi.useFakeTimers()
  const ended = vi.fn()
  chatSignInCode().catch(ended)
  await vi.advanceTimersByTimeAsync(1000)
  appVisible.value = false
  await vi.advanceTimersByTimeAsync(60000)
  expect(ended).not.toHaveBeenCalled()
  appVisible.value = true
  await vi.advanceTimersByTimeAsync(3000)
  expect(ended).toHaveBeenCalled()
})
