import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { end } from '@/test/phone'
import { simulatedLock } from '@/platform/simulatedLock'
import { checkCard } from './cardCheck'

const [askToRead, askResult] = [0x10, 0x11]
const lock = { deviceId: 'D1', devKey: '000102030405060708090a0b0c0d0e0f' }

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  simulatedLock.replies.clear()
  simulatedLock.delay = 500
})

test.each([
  ['succeeds if the lock has read it by the second query', askResult, [1000, 0], 0],
  ['fails if the lock hasn’t read it by the second query', askResult, [1000, 1000, 0], 1000],
  ['fails if it is somebody else’s card', askResult, [7], 7],
  ['fails if the lock can’t start reading', askToRead, [15], 15],
])('the check of a guest’s card %s', async (_, command, replies, errCode) => {
  simulatedLock.reply(command, ...replies)
  expect(await end(checkCard(lock, 'ab'))).toMatchObject({ errCode })
})

test('a slow card check times out within 22 seconds, but its late result still counts', async () => {
  simulatedLock.delay = 8000
  const late = vi.fn()
  const start = Date.now()
  expect(await end(checkCard(lock, 'ab', late))).toMatchObject({ errMsg: '验证超时，请重新验证' })
  expect(Date.now() - start).toBeLessThan(22_000)
  expect(late).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(late).toHaveBeenCalledWith({ errCode: 0, errMsg: '身份验证成功' })
})
