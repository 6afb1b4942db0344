import { beforeEach, expect, test } from 'vitest'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { $editUserInfo } from '@/records'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { openDoorOverBluetooth } from './opening'

beforeEach(() => {
  simulatedDoors.reset()
  simulatedDoors.delay = 0
  startServer()
})

const door = { devSn: '1700000001', doorName: '东门' }
const day = 24 * 3600_000

test.each([
  ['opens over Bluetooth', [door], 0, 1],
  ['stays shut if the user has lost access since', [], 0, 0],
  ['stays shut if the door list is eight days old', [door], 8 * day, 0],
])('on a page left open, a door %s', async (_, doors, age, openings) => {
  await openAsPage({ render: () => null })
  $editUserInfo({ accessToken: 'token', currentCommunity: { id: '201', name: '' } })
  $editUserInfo('devList-201', doors)
  $editUserInfo('devListTime-201', Date.now() - age)
  let opened = 0
  simulatedDoors.onCall = (method) => method === 'blueToothOpenDoor' && opened++
  await openDoorOverBluetooth(door)
  expect(opened).toBe(openings)
})
