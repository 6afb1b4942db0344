import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/navigation/dialogs'
import { pushClientId } from '@/platform/push'
import { readStored, removeStored } from '@/platform/storage'
import { ask } from '@/request'
import { $univerifyManager, reportPushClient } from './oneTapSignIn'

const operator = { prepare: vi.fn(), signIn: vi.fn(), close: vi.fn() }
vi.mock('@/platform/operatorSignIn', () => ({ operatorSignIn: () => operator }))
vi.mock('@/platform/push', () => ({ pushClientId: vi.fn<typeof pushClientId>() }))
vi.mock('@/request', () => ({ ask: vi.fn<typeof ask>() }))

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
])('the operator ends with $code', async ({ code, outcome, says, closesAtOnce }) => {
  operator.signIn.mockRejectedValue({ code, message: 'no signal' })
  expect(await $univerifyManager.login()).toBe(outcome)
  expect(feedback.toast?.title).toBe(says)
  expect(feedback.loading).toBeNull()
  vi.advanceTimersByTime(0)
  expect(operator.close).toHaveBeenCalledTimes(closesAtOnce ? 1 : 0)
  vi.advanceTimersByTime(500)
  expect(operator.close).toHaveBeenCalledTimes(1)
})

test('a push client counts as reported once the server has taken it', async () => {
  removeStored('uniPushCid')
  vi.mocked(pushClientId).mockResolvedValue('client-1')
  const answer = (code: number) => vi.mocked(ask).mockResolvedValueOnce({ code, msg: '', data: undefined })
  answer(-1)
  await reportPushClient()
  expect(readStored('uniPushCid')).toBeUndefined()
  answer(0)
  await reportPushClient()
  expect(readStored('uniPushCid')).toBe('client-1')
  await reportPushClient()
  expect(ask).toHaveBeenCalledTimes(2)
})
