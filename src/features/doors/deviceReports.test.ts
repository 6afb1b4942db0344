import { afterEach, beforeEach, expect, test, vi } from 'vitest'
// Load these now: the fake clock doesn't wait for lazy imports.
import '@/common/sdkUtil/configuration'
import '@/common/sdkUtil/deviceData'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { removeStored, store } from '@/platform/storage'
import { startServer } from '@/test/server'
import { reportDeviceAfterBluetoothOpening, reportDeviceAfterOneKeyOpening } from './deviceReports'

let server: ReturnType<typeof startServer>

beforeEach(() => {
  vi.useFakeTimers()
  simulatedDoors.reset()
  server = startServer('1001')
  removeStored('openDoor', 'homeInfo')
})
afterEach(() => vi.useRealTimers())

const hour = 3600 * 1000

test.each([
  ['once in six hours if it keeps records', { isSupportGetOpenDoorRecord: 1, isNeedUploadFirmVersion: 1 }, 2],
  ['after every opening if it keeps no records', { isNeedUploadRemainingBattery: 1 }, 3],
  ['only if the server needs it', { isSupportGetOpenDoorRecord: 1 }, 0],
])('the app reports a door device’s battery %s', async (_, device, reports) => {
  for (const wait of [hour, 6 * hour, 0]) {
    reportDeviceAfterBluetoothOpening({ devSn: '1700000001', doorName: '小区东门', ...device })
    await vi.advanceTimersByTimeAsync(10000 + wait)
  }
  const sentReports = server.asked.filter((path) => path === '/devDevice/app/uploadRemainingBattery')
  expect(sentReports).toHaveLength(reports)
})

test('the app reads a device’s SIM card after its opening records', async () => {
  store('homeInfo', { isUploadSimByOpenDoor: 1 })
  const calls: string[] = []
  simulatedDoors.onCall = (method) => calls.push(method)
  reportDeviceAfterOneKeyOpening({ devSn: '1700000001', doorName: '小区东门', isSupportGetOpenDoorRecord: 1 })
  await vi.advanceTimersByTimeAsync(4100)
  expect(calls).toEqual(['getRecentOpenDoorRecordFromDevice'])
  await vi.advanceTimersByTimeAsync(1000)
  expect(calls.at(-1)).toBe('getSimstatus')
})
