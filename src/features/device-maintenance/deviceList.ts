// The devices of a community that the user may maintain. The phone keeps the last list of each community.
import { isTooOldToUse } from '@/common/doors'
import { byStrongestSignal, isFound } from '@/common/format'
import type { ScannedDevice } from '@/platform/makerPlugins'
import { $editUserInfo, $getUserInfo, currentCommunity } from '@/records'
import { listOf, load } from '@/request'
import type { DeviceRecord } from './device'

type Id = string | number

const keyOf = (communityId: Id) => `DevManageDevList-${communityId}` as const
const timeKeyOf = (communityId: Id) => `DevManageDevListTime-${communityId}` as const

function storedDevices(communityId: Id) {
  // Delete them: a user who no longer works here could otherwise set the phone's date back.
  if (isTooOldToUse($getUserInfo()?.[timeKeyOf(communityId)])) $editUserInfo(keyOf(communityId), undefined)
  return $getUserInfo()?.[keyOf(communityId)] as DeviceRecord[] | undefined
}

/** Returns the server's list or, if it doesn't answer, the stored one. `nearby`: the devices that a scan has found. */
export async function fetchDevices(communityId: Id, nearby: ScannedDevice[], isSilent = false) {
  const answer = await listOf(
    load<DeviceRecord[]>(
      '/sqDoor/app/getAppDevAuthorizeList',
      { communityId, scanDevSns: nearby.map(({ devSn }) => devSn) },
      { hasCallback: isSilent },
    ),
  )
  if (answer.code === 0) {
    $editUserInfo(keyOf(communityId), answer.data)
    $editUserInfo(timeKeyOf(communityId), Date.now())
    return answer
  }
  const data = storedDevices(communityId)
  return data ? { ...answer, code: 0, data } : answer
}

const here = () => currentCommunity()?.id ?? ''
// The serial alone isn't enough: a colleague may have swapped two devices, and it now belongs to another door.
const isIn = ({ devSn, deviceId }: DeviceRecord, devices: DeviceRecord[] = []) =>
  devices.some((device) => device.devSn === devSn && device.deviceId === deviceId)
/** Whether the device is on the stored list, at the same door. */
export const isListed = (device: DeviceRecord) => isIn(device, storedDevices(here()))
export const isStillListed = async (device: DeviceRecord) =>
  isIn(device, (await fetchDevices(here(), [{ devSn: device.devSn, RSSI: 0 }], true)).data)

const noSignal = -100000

// A scan may report a serial with other characters around its digits.
const isSame = ({ devSn }: ScannedDevice, device: DeviceRecord) =>
  devSn === device.devSn || devSn.replace(/\D/g, '') === device.devSn

/** Nearest first. Devices that the scan hasn't found follow in the server's order. */
export const bySignal = (devices: DeviceRecord[], nearby: ScannedDevice[]) =>
  devices
    .map((device) => ({ ...device, RSSI: nearby.find((one) => isSame(one, device))?.RSSI ?? noSignal }))
    .sort(byStrongestSignal)

export const isNearby = ({ RSSI = noSignal }: DeviceRecord) => RSSI !== noSignal

/** Searches the name, the place and the serial. */
export const matchesSearch = ({ devName, fullName, devSn }: DeviceRecord, searchText: string) =>
  isFound(searchText, devName, fullName, devSn)
