import { afterEach, beforeEach, expect, test, vi } from 'vitest'
// Load this in advance, as the fake timers don't wait for a dynamic import.
import '@/common/sdkUtil/deviceData'
import { end } from '@/test/phone'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { startServer } from '@/test/server'
import { offlineCards } from '../../../server/operations/deviceMaintenance'
import { syncCards } from './cards'

const device = { deviceId: '701', devSn: '1700000001' }
// The calls that the device has received, each with its number of cards.
let deviceCalls: string[]
let server: ReturnType<typeof startServer>

const numbers = (count: number, first = 0) => Array.from({ length: count }, (_, at) => String(first + at))
const left = () => [offlineCards.added, offlineCards.deleted].map((cards) => cards[device.devSn]?.length ?? 0)

beforeEach(() => {
  vi.useFakeTimers()
  simulatedDoors.reset()
  deviceCalls = []
  simulatedDoors.onCall = (method, _, cards) =>
    deviceCalls.push(
      `${method} ${(typeof cards === 'string' ? cards.split(',') : (cards as string[])).length}`,
    )
  server = startServer('1002')
})
afterEach(() => vi.useRealTimers())

test.each([
  ['adds cards in batches of 50', 120, 0, ['writeCard 50', 'writeCard 50', 'writeCard 20'], 'done'],
  ['deletes cards before it adds others', 70, 30, ['deleteCard 30', 'writeCard 50', 'writeCard 20'], 'done'],
  // The server may have more cards than it returns at once, so the app asks again.
  ['asks for more cards after a full list', 200, 0, Array(4).fill('writeCard 50'), 'nothing'],
  ['does nothing without cards', 0, 0, [], 'nothing'],
])('a card sync %s', async (_, added, deleted, calls, ends) => {
  offlineCards.added[device.devSn] = numbers(added)
  offlineCards.deleted[device.devSn] = numbers(deleted, 1000)
  expect(await end(syncCards(device))).toBe(ends)
  expect(deviceCalls).toEqual(calls)
  expect(left()).toEqual([0, 0])
})

test('the device keeps a card that the server lists as deleted and as added again', async () => {
  offlineCards.added[device.devSn] = numbers(60)
  offlineCards.deleted[device.devSn] = [...numbers(55, 1000), '0']
  expect(await end(syncCards(device))).toBe('done')
  expect(simulatedDoors.devices.get(device.devSn)!.cards).toContain('0')
})

test('a card without a number doesn’t end the sync before the last card', async () => {
  offlineCards.added[device.devSn] = ['', ...numbers(220)]
  expect(await end(syncCards(device))).toBe('done')
  expect(offlineCards.added[device.devSn]).toEqual([''])
})

test('cards that the device or the server hasn’t accepted stay for the next sync', async () => {
  offlineCards.added[device.devSn] = numbers(120)
  simulatedDoors.reply('writeCard', 0)
  simulatedDoors.reply('writeCard', 48)
  expect(await end(syncCards(device))).toBe('broken')
  expect(left()).toEqual([70, 0])
  server.offline = true
  expect(await end(syncCards(device))).toBe('broken')
  expect(deviceCalls).toHaveLength(2)
})

test('a second card sync waits until the first one has ended', async () => {
  offlineCards.added[device.devSn] = numbers(120)
  const earlier = syncCards(device)
  await vi.advanceTimersByTimeAsync(2100)
  const later = syncCards(device)
  expect(await end(earlier)).toBe('done')
  expect(await end(later)).toBe('nothing')
  expect(deviceCalls).toEqual(['writeCard 50', 'writeCard 50', 'writeCard 20'])
})
