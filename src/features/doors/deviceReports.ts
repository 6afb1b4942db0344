// After a door has opened, the phone reads data from its device over Bluetooth and sends it to the server. This runs
// in the background and shows no errors.
import { isOne } from '@/common/format'
import { $sdkUtil } from '@/common/sdkUtil'
import type { SimStatus } from '@/platform/makerPlugins'
import { readStored, store } from '@/platform/storage'
import { $getHomeInfo, type Door } from '@/records'
import { request } from '@/request'

const report = (path: string, fields: Record<string, unknown>, method = 'GET') =>
  request(path, { ...fields, isForceLogin: false }, { method, isShowLoading: false, hasCallback: true })

const sixHours = 6 * 3600 * 1000

export function reportDeviceAfterBluetoothOpening(door: Door) {
  const now = Math.floor(Date.now() / 1000) * 1000
  setTimeout(() => {
    if (!isOne(door.isSupportGetOpenDoorRecord)) return void reportCondition(door)
    void $sdkUtil.getRecentOpenDoorRecordFromDevice(door)
    const last = readStored<{ timestamp: number }>('openDoor')?.timestamp
    if (last && now - last <= sixHours) return
    store('openDoor', { timestamp: now })
    setTimeout(reportCondition, 6000, door)
  }, 2000)
  reportSimCard(door, 9000)
}

export function reportDeviceAfterOneKeyOpening(door: Door) {
  setTimeout(async () => {
    // The device refuses a request while it is still working on another one.
    if (isOne(door.isSupportGetOpenDoorRecord)) await $sdkUtil.getRecentOpenDoorRecordFromDevice(door)
    reportSimCard(door, 0)
  }, 4000)
}

// Reports the battery level and the firmware version.
async function reportCondition(door: Door) {
  const { devSn, isNeedUploadRemainingBattery, isNeedUploadFirmVersion } = door
  if (!isNeedUploadRemainingBattery && !isNeedUploadFirmVersion) return
  const device = (await $sdkUtil.getDeviceConfig(door, false, false))?.data
  if (!device) return
  const { electricity, systemVersion } = device
  void report('/devDevice/app/uploadRemainingBattery', { devSn, remainingBattery: electricity })
  void report('/devDevice/app/uploadFirmVersion', { devSn, firmwareVersion: systemVersion })
}

function reportSimCard(door: Door, delay: number) {
  if (!isOne($getHomeInfo()?.isUploadSimByOpenDoor)) return
  setTimeout(async () => {
    const { appEkey: eKey, deviceModelValue: devType, devSn } = door
    const sim = (await $sdkUtil.getSimstatus({ ...door, controlWay: 1, eKey, devType }))?.data
    if (sim) await report(...simReport(devSn, sim), 'POST')
  }, delay)
}

const simReport = (devSn: string, sim: SimStatus): [path: string, fields: Record<string, unknown>] => [
  '/devDevice/app/configSimNumber',
  {
    devSn,
    modelName: sim.model_name,
    simId: sim.model_sn,
    modelStatus: sim.model_status,
    simNumber: sim.iccid,
    baseStationId: sim.lac_idlac,
  },
]

/** For maintenance pages: reports the SIM card in the foreground, so the user sees any error. */
export const storeSimStatus = (devSn: string, sim: SimStatus) =>
  request(...simReport(devSn, sim), { method: 'POST' })
