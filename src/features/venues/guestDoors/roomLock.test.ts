import { afterEach, expect, test, vi } from 'vitest'
import { end } from '@/test/phone'
import { hex } from '@/platform/bytes'
import { doorReply } from '@/platform/simulatedCentral'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { lockFrames, sendToLock } from './roomLock'

// As on a phone: with `simulatesPhone` a simulated lock would answer.
vi.mock('@/platform/shell', () => ({ inShell: true, simulatesPhone: false, phoneSystem: 'android' }))
vi.mock('@capacitor-community/bluetooth-le', async () => {
  const { simulatedCentral } = await import('@/platform/simulatedCentral')
  return { BleClient: { ...simulatedCentral, initialize: async () => {}, isEnabled: async () => true } }
})

const lock = { deviceId: 'D1', devKey: '000102030405060708090a0b0c0d0e0f' }
const key = '03020100070605040b0a09080f0e0d0c'
const guest = {
  certNoEncode: 'AB'.repeat(64),
  id: '000009a1',
  accStartdatetime: '2024-05-17 13:45:00',
  accEnddatetime: '2024-05-18 12:00:00',
}

afterEach(() => vi.useRealTimers())

test('builds a lock’s frames with the guest’s card, the stay and the current time', () => {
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
  // The third byte is the frame's length, except in `cardResult`, where it is one less.
  expect(frames.map((frame) => frame.length)).toEqual([83, 19, 19, 26, 103])
})

test.each([
  ['a lost connection ends the wait for a lock at once', 'lost', 15, 2000],
  ['the wait for a silent lock ends after 10 seconds', [], 15, 11_000],
  ['an unknown reply of a lock doesn’t count as a success', [[0xc8]], 100, 2000],
] as const)('%s', async (_, reply, errCode, longest) => {
  vi.useFakeTimers()
  simulatedDoors.near = { 1: -50 }
  doorReply.give = () => reply as never
  const start = Date.now()
  expect(await end(sendToLock(lock, lockFrames.cardResult(lock)))).toMatchObject({ errCode })
  expect(Date.now() - start).toBeLessThan(longest)
})
