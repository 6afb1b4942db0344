// The lock of a room reads the guest's identity card, which takes a while.
import { wait } from '@/platform/wait'
import { lockFrames, notYet, sendToLock, type Result, type RoomLock } from './guestDoors'

const cardTimeout = 20_500

/**
 * Makes the lock read the card. Always resolves, with `errCode` 0 if it is the guest's card. If the lock takes too
 * long, this resolves with a timeout, and `onLateResult` receives the lock's result afterwards.
 */
export function checkCard(lock: RoomLock, certNoEncode: string, onLateResult?: (result: Result) => void) {
  const reading = readCard(lock, certNoEncode)
  let isLate = false
  void reading.then((result) => isLate && onLateResult?.(result))
  const timeout = wait(cardTimeout).then(() => {
    isLate = true
    return { errCode: -1, errMsg: '验证超时，请重新验证' }
  })
  return Promise.race([reading, timeout])
}

async function readCard(lock: RoomLock, certNoEncode: string) {
  const started = await sendToLock(lock, lockFrames.checkCard(lock, certNoEncode))
  if (started.errCode !== 0) return started
  await wait(8000)
  const result = await sendToLock(lock, lockFrames.cardResult(lock))
  if (result.errCode !== notYet) return withText(result, '身份验证成功')
  await wait(3000)
  const last = await sendToLock(lock, lockFrames.cardResult(lock))
  return withText(last, '身份验证成功，请拍摄入住人人脸照片')
}

const withText = ({ errCode, errMsg }: Result, success: string) => ({
  errCode,
  errMsg: errCode === 0 ? success : errMsg,
})
