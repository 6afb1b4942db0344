import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { end } from '@/common/sdkUtil/testPhone'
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
  ['has read it at the second look', askResult, [1000, 0], 0],
  ['has read nothing by then', askResult, [1000, 1000, 0], 1000],
  ['holds somebody else’s', askResult, [7], 7],
  ['can’t begin', askToRead, [15], 15],
])('a guest’s card counts only where the lock says so: it %s', async (_, command, replies, errCode) => {
  simulatedLock.reply(command, ...replies)
  expect(await end(checkCard(lock, 'ab'))).toMatchObject({ errCode })
})

test('a slow lock is given up while the guest still waits, and what it says then still counts', async () => {
  simulatedLock.delay = 8000
  const late = vi.fn()
  const start = Date.now()
  expect(await end(checkCard(lock, 'ab', late))).toMatchObject({ errMsg: '验证超时，请重新验证' })
  expect(Date.now() - start).toBeLessThan(22_000)
  expect(late).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(late).toHaveBeenCalledWith({ errCode: 0, errMsg: '身份验证成功' })
})
