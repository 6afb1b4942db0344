import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/navigation/dialogs'
import { $univerifyManager } from './oneTapSignIn'

const operator = { prepare: vi.fn(), signIn: vi.fn(), close: vi.fn() }
vi.mock('@/platform/operatorSignIn', () => ({ operatorSignIn: () => operator }))

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  feedback.toast = null
})

test.each([
  { code: '30002', outcome: 'other', says: undefined, closesAtOnce: true },
  { code: 30003, outcome: undefined, says: undefined, closesAtOnce: true },
  { code: 30008, outcome: undefined, says: '用户点击了自定义按钮(30008)', closesAtOnce: false },
  { code: 77, outcome: undefined, says: 'no signal(77)', closesAtOnce: false },
])('operator code $code returns $outcome and shows $says', async ({ code, outcome, says, closesAtOnce }) => {
  operator.signIn.mockRejectedValue({ code, message: 'no signal' })
  expect(await $univerifyManager.login()).toBe(outcome)
  expect(feedback.toast?.title).toBe(says)
  expect(feedback.loading).toBeNull()
  vi.advanceTimersByTime(0)
  expect(operator.close).toHaveBeenCalledTimes(closesAtOnce ? 1 : 0)
  vi.advanceTimersByTime(500)
  expect(operator.close).toHaveBeenCalledTimes(1)
})
