// The user's own rooms and their door locks.
import { $getIdentityObj, $getIdentityTypeObj } from '@/common/codeTables'
import { officeParkIndustryType } from '@/common/edition'
import { placePath } from '@/common/format'
import { fetchHomeData } from '@/common/homeData'
import { $sdkUtil } from '@/common/sdkUtil'
import { prepareBluetooth } from '@/common/sdkUtil/readiness'
import type { Device } from '@/platform/makerPlugins'
import { homeDataOf, type Community } from '@/records'
import { request, listOf, load } from '@/request'
import { uniEnvConfigParams } from '@/settings'

/** Pages pass on the whole record, because it has the data for the connection to the lock. */
export interface OwnRoom extends Device {
  id: string
  name: string
  buildingId?: string
  buildingName: string
  communityId: string
  communityName: string
  cityName?: string
  industryType: number
  /** The type of room, only in office parks. */
  type?: number
  /** The user's identity type. Same values as `Member.identityType`. */
  identityType?: number
  roomEmpRelId: string
  empId: string
  isSipCallAnswer?: number
  faceImage?: string
  accEndDatetime?: string
  isExpireEnd?: number | boolean
  appUploadFaceImageNumber?: number
  isAppAddMemberCanAddCard?: number
  /** 9 for a Bluetooth door lock. */
  category?: number
  appEkey?: string
  lockRemainingBattery?: number
  isSupportCard?: number
  isSupportFingerprint?: number
  /** 0 if the phone writes fingerprints to the lock. */
  fingerprintSyncMode?: number
  isBindDoorLock?: number
}

export const placeOf = (room: Pick<OwnRoom, 'communityName' | 'buildingName' | 'name'>) =>
  placePath(room.communityName, room.buildingName, room.name)

/** Without an `industryType`, in the words of the current community. */
export const identityText = (identityType?: number | null, industryType?: number) =>
  $getIdentityObj(industryType)[$getIdentityTypeObj()[identityType ?? 0]!]!

export interface OwnBuilding {
  id: string
  name: string
  communityId: string
  communityName: string
  /** Number of the user's rooms in the building. */
  num: number
}

interface Page {
  communityId?: string
  keywordSearch: string
  currPage: number
  pageSize?: number
}

export const fetchOwnBuildings = ({ communityId, ...page }: Page) =>
  load<{ list: OwnBuilding[] }>('/sqBuilding/app/getListBuilding', {
    communityId: communityId || '0',
    isShowLoad: true,
    pageSize: 10,
    ...page,
  })

/** The user's rooms in a building. With `ownedOnly`, only those that they own. */
export const fetchRoomsIn = (BuildingId: string | undefined, page: Page, ownedOnly = false) =>
  load<{ list: OwnRoom[] }>(
    ownedOnly ? '/persEmpHousehold/app/getOwnerRoomList' : '/persEmpHousehold/app/getRoomsByBuildingId',
    { BuildingId, isShowLoad: true, pageSize: 10, ...page },
  )

/** Looks up one of the user's own rooms on the server. */
export async function fetchOwnRoom({ id, communityId, buildingId }: Partial<OwnRoom>) {
  const all = { communityId, keywordSearch: '', currPage: 1, pageSize: 1000 }
  const { data, ...answer } = await fetchRoomsIn(buildingId, all)
  return { ...answer, data: data?.list?.find((room) => String(room.id) === String(id)) }
}

export const fetchAllRooms = () =>
  listOf(load<{ devSn?: string; buildingId: string }[]>('/sqRoom/app/getListRooms'))

export const requestLongerStay = ({ id: roomId, communityId }: OwnRoom, rentEndTime: string) =>
  request('/persIdentityAuth/app/updateAccTime', { rentEndTime, roomId, communityId })

/** Writes the room's cards to its lock. Returns `undefined` if that fails; the user has seen the error then. */
export async function writeCardsToLock(room: OwnRoom) {
  if (!(await prepareBluetooth())) return
  const answer = await request<unknown[]>('/persEmpHousehold/app/getSyncCardDataList', { roomId: room.id })
  const isDone = answer.code === 0 && (await $sdkUtil.writeCard(room, answer.data ?? [], false))
  return isDone ? answer : undefined
}

/** Writes the room's fingerprints to its lock, in the same way as `writeCardsToLock`. */
export async function writeFingerprintsToLock(room: OwnRoom) {
  if (!(await prepareBluetooth())) return
  const answer = await request<{ identity: unknown }[]>('/persEmpHousehold/app/getSyncFingerprintDataList', {
    roomId: room.id,
  })
  const rows = (answer.data ?? []).map((row) => ({ ...row, identity: JSON.stringify(row.identity) }))
  if (answer.code !== 0) return
  return (await $sdkUtil.syncFingerPrintToDevice(room, rows)) ? answer : undefined
}

/**
 * Whether the user may add rooms. In an office park only its staff may: this is 1 for them and 0 for others. In all
 * other communities it is undefined, and everybody may add rooms.
 */
export async function officeParkStaffFlag(community?: Community): Promise<number | undefined> {
  const industryType = community?.industryType ?? uniEnvConfigParams.industryType
  if (Number(industryType) !== officeParkIndustryType) return undefined
  if (!community) return 0
  const home = homeDataOf(community.id) ?? (await fetchHomeData(community.id)).data
  return Number(home?.isPropertyMember) === 1 ? 1 : 0
}
