import { $showErrorLog } from '@/platform/log'
import { readStored, removeStored, seeStored, store } from '@/platform/storage'
import type { Community, FunctionConfig } from './home'

/**
 * A door that the user may open. `devSn` and `relayIndex` identify it, as one device may have several doors. A Bluetooth
 * scan adds the last two fields.
 */
export interface Door {
  devSn: string
  doorName: string
  doorId?: string | number
  devId?: string | number
  devName?: string
  relayIndex?: number
  isSupportNetwork?: number
  isSupportSipVideo?: number
  sipMode?: number
  connectionStatus?: number
  appEkey?: string
  ekeyType?: number
  /** A copy of `ekeyType`, made before the door is opened over Bluetooth. */
  keyType?: number
  ekey?: string
  devKey?: string
  deviceModelValue?: number
  /** 9: a door lock. */
  category?: number
  devMac?: string
  hardwarePlatform?: number
  isSupportGetOpenDoorRecord?: number
  isNeedUploadRemainingBattery?: number
  isNeedUploadFirmVersion?: number
  roomId?: string | number
  communityId?: string | number
  RSSI?: number
  bluetoothDeviceId?: string
}

/**
 * The current user: the server's answer at sign-in, to which many features add fields. Deleted at sign-out;
 * `lifetime.ts` explains how to keep data for longer.
 */
export interface UserRecord {
  id?: string | number
  phone?: string
  email?: string
  accessToken?: string
  nickname?: string
  appAvatar?: string
  wxMiniOpenId?: string
  installEmpType?: number
  platformId?: string | number
  realName?: string
  sex?: number | null
  idCard?: string
  nation?: string
  /** A photo of the user's face, in Base64. */
  faceCaptureImage?: string
  verifyStatus?: number
  /** 1: may mark other users as verified. */
  isRealNameManage?: number

  currentCommunity?: Community
  /** The charging site that an operator has selected. It may not be one of their own communities. */
  chargingSite?: Community
  industryType?: number
  functionConfig?: FunctionConfig
  ifDevManage?: boolean | number
  isShieldAppAd?: boolean
  isAppEnableIdentityVerify?: number
  appAdMember?: number
  unReadCount?: number
  wyPaySelectRoomInfo?: unknown
  newHomePageData?: Record<string, unknown>

  /** 1: over Bluetooth; otherwise through the server. */
  openDoorMethod?: number
  isOpenNearField?: boolean
  isEnableNearFieldDoorOpen?: number | boolean
  isNearOpenDoorParam?: unknown
  openDoorDistance?: number
  openingIntervalTimeSameDevice?: number
  /** The door last opened over Bluetooth, and when. */
  openNearFieldDevSn?: string
  openNearFieldTime?: number
  timerId?: number | null

  apnsToken?: string
  pushToken?: string

  allDevList?: Door[]
  allDevListTime?: number
  [devList: `devList-${string}`]: Door[] | undefined
  [devListTime: `devListTime-${string}`]: number | undefined
  [devManageDevList: `DevManageDevList-${string}`]: unknown
  [devManageDevListTime: `DevManageDevListTime-${string}`]: number | undefined
  [announcement: `annouceId-${string}`]: unknown
}

/** The fields that belong to the current community, or to the charging site. Each browser tab keeps its own. */
export const communityFields = [
  'currentCommunity',
  'chargingSite',
  'functionConfig',
  'industryType',
  'ifDevManage',
] as const satisfies (keyof UserRecord)[]

function readUser<User>(read: () => User) {
  try {
    return read()
  } catch (error) {
    $showErrorLog('获取用户信息错误', String(error))
    return undefined
  }
}

/** A copy of the current user's record, or undefined. */
export const $getUserInfo = () => readUser(() => readStored('userInfo'))

/** Like `$getUserInfo`, but read-only and without copying: the record may hold the doors of several communities. */
export const seeUser = () => readUser(() => seeStored('userInfo'))

/** Changes one field, or all fields of the given record. */
export function $editUserInfo(fields: UserRecord): void
export function $editUserInfo<Field extends keyof UserRecord>(field: Field, value: UserRecord[Field]): void
export function $editUserInfo(fields: UserRecord | keyof UserRecord, value?: unknown) {
  store('userInfo', { ...$getUserInfo(), ...(typeof fields === 'object' ? fields : { [fields]: value }) })
}

/** Removes the record, or one field of it. */
export function $removeUserInfo(field?: keyof UserRecord) {
  if (field) $editUserInfo(field, undefined)
  else removeStored('userInfo')
}

export const $getUserToken = () => seeUser()?.accessToken || readStored('accessToken') || ''

/** Returns a function that tells, after an `await`, whether the same user is still signed in. */
export function markUser() {
  const token = $getUserToken()
  return () => $getUserToken() === token
}
