// The devices of a community that the user may maintain. The phone keeps the last list of each community.
import { $sortBy, isFound } from '@/common/format'
import { isOld } from '@/common/homeData'
import type { ScannedDevice } from '@/platform/makerPlugins'
import { $editUserInfo, $getUserInfo, currentCommunity } from '@/records'
import { ask, listOf } from '@/request'
import type { DeviceRecord } from './device'

type Id = string | number

const keyOf = (communityId: Id) => `DevManageDevList-${communityId}` as const

const timeKeyOf = (communityId: Id) => `DevManageDevListTime-${communityId}` as const

/** The server's list, or the last one where it gives none; `heard` are the devices nearby, the nearest first. */
export async function fetchDevices(communityId: Id, heard: ScannedDevice[], hasCallback = false) {
  listed = communityId
  const answer = await listOf(
    ask<DeviceRecord[]>(
      '/sqDoor/app/getAppDevAuthorizeList',
      { communityId, scanDevSns: heard.map(({ devSn }) => devSn) },
      { isShowLoading: false, hasCallback },
    ),
  )
  const key = keyOf(communityId)
  const timeKey = timeKeyOf(communityId)
  if (answer.code === 0) {
    $editUserInfo(key, answer.data)
    $editUserInfo(timeKey, Date.now())
  }
  // For good: who no longer works here could else set the phone's date back.
  if (isOld($getUserInfo()?.[timeKey] ?? 0)) $editUserInfo(timeKey, undefined)
  const user = $getUserInfo()
  if (answer.code === 0 || !user?.[timeKey]) return answer
  return { ...answer, code: 0, data: user[key] as DeviceRecord[] }
}

/** The community of the last list: the user's current one may have changed behind it. */
let listed: Id | undefined
const here = () => listed ?? currentCommunity()?.id ?? ''
const isIn = ({ devSn }: DeviceRecord, devices: unknown) =>
  Boolean((devices as DeviceRecord[] | undefined)?.some((device) => device.devSn === devSn))
/** Whether the server has named the device last as one of the user's. */
export const isListed = (device: DeviceRecord) => isIn(device, $getUserInfo()?.[keyOf(here())])
/** The list no longer serves, though it may still be on the screen. */
export const isListOld = () => isOld($getUserInfo()?.[timeKeyOf(here())] ?? 0)
export const isStillListed = async (device: DeviceRecord) =>
  isIn(device, (await fetchDevices(here(), [{ devSn: device.devSn, RSSI: 0 }], true)).data)

const unheard = -100000

/** A scan may give a serial with other characters around its digits. */
const isSame = ({ devSn }: ScannedDevice, device: DeviceRecord) =>
  devSn === device.devSn || devSn.replace(/\D/g, '') === device.devSn

/** The nearest first; those that weren't heard follow in the server's order. */
export const bySignal = (devices: DeviceRecord[], heard: ScannedDevice[]) =>
  devices
    .map((device) => ({ ...device, RSSI: heard.find((one) => isSame(one, device))?.RSSI ?? unheard }))
    .sort($sortBy('RSSI', false))

export const isHeard = ({ RSSI = unheard }: DeviceRecord) => RSSI !== unheard

/** What is sought may be a part of the name, the place or the serial. */
export const isSought = ({ devName, fullName, devSn }: DeviceRecord, sought: string) =>
  isFound(sought, devName, fullName, devSn)
