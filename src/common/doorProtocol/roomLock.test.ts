import { afterEach, expect, test, vi } from 'vitest'
import { hex } from '@/platform/bytes'
import { lockFrames } from './roomLock'

const lock = { deviceId: 'D1', devKey: '000102030405060708090a0b0c0d0e0f' }
const key = '03020100070605040b0a09080f0e0d0c'
const guest = {
  certNoEncode: 'AB'.repeat(64),
  id: '000009a1',
  accStartdatetime: '2024-05-17 13:45:00',
  accEnddatetime: '2024-05-18 12:00:00',
}

afterEach(() => vi.useRealTimers())

test('a lock is told who comes, when, and what time it is', () => {
  vi.useFakeTimers({ now: new Date('2024-05-17T13:45:09') })
  const frames = [
    lockFrames.checkCard(lock, guest.certNoEncode),
    lockFrames.cardResult(lock),
    lockFrames.authorise(lock),
    lockFrames.setClock(lock),
    lockFrames.addGuest(lock, guest),
  ]
  expect(frames.map(hex)).toEqual([
    `ac1053${key}${'ab'.repeat(64)}`,
    `ac1112${key}`,
    `ac1413${key}`,
    `ac131a${key}1805110d2d0905`,
    `ac1267${key}${'ab'.repeat(64)}000009a132343035313731333234303531383132`,
  ])
  // The third byte is the length of what the lock reads.
  expect(frames.map((frame) => frame.length)).toEqual([83, 19, 19, 26, 103])
})
