// The user's own rooms, with what they are there and the lock at the door.
import { $getIdentityObj, $getIdentityTypeObj } from '@/common/codeTables'
import { officePark } from '@/common/edition'
import { placePath } from '@/common/format'
import { $getHomePageData } from '@/common/homeData'
import { $sdkUtil } from '@/common/sdkUtil'
import { isReady } from '@/common/sdkUtil/readiness'
import type { Device } from '@/platform/makerPlugins'
import { $getHomeInfo, type Community } from '@/records'
import { ask, listOf } from '@/request'
import { uniEnvConfigParams } from '@/settings'

/** Travels whole between pages: it holds what the lock needs. */
export interface OwnRoom extends Device {
  id: string
  name: string
  buildingId?: string
  buildingName: string
  communityId: string
  communityName: string
  cityName?: string
  industryType: number
  /** Of an office park's rooms. */
  type?: number
  /** What the user is there, by the codes of `Member`. */
  identityType?: number
  roomEmpRelId: string
  empId: string
  isSipCallAnswer?: number
  faceImage?: string
  accEndDatetime?: string
  isExpireEnd?: number | boolean
  appUploadFaceImageNumber?: number
  isAppAddMemberCanAddCard?: number
  /** 9: a door lock that is reached over Bluetooth. */
  category?: number
  appEkey?: string
  lockRemainingBattery?: number
  isSupportCard?: number
  isSupportFingerprint?: number
  /** 0: the phone writes fingerprints to the lock. */
  fingerprintSyncMode?: number
  isBindDoorLock?: number
}

export const placeOf = (room: Pick<OwnRoom, 'communityName' | 'buildingName' | 'name'>) =>
  placePath(room.communityName, room.buildingName, room.name)

export const identityText = (identityType?: number | null) =>
  $getIdentityObj()[$getIdentityTypeObj()[identityType ?? 0]!]!

export interface OwnBuilding {
  id: string
  name: string
  communityId: string
  communityName: string
  /** How many rooms the user has there. */
  num: number
}

interface Page {
  communityId?: string
  keywordSearch: string
  currPage: number
  pageSize?: number
}
const quietly = { isShowLoading: false }

export const fetchOwnBuildings = ({ communityId, ...page }: Page) =>
  ask<{ list: OwnBuilding[] }>(
    '/sqBuilding/app/getListBuilding',
    { communityId: communityId || '0', isShowLoad: true, pageSize: 10, ...page },
    quietly,
  )

/** With `ownedOnly` just the rooms that the user owns. */
export const fetchRoomsIn = (BuildingId: string | undefined, page: Page, ownedOnly = false) =>
  ask<{ list: OwnRoom[] }>(
    ownedOnly ? '/persEmpHousehold/app/getOwnerRoomList' : '/persEmpHousehold/app/getRoomsByBuildingId',
    { BuildingId, isShowLoad: true, pageSize: 10, ...page },
    quietly,
  )

/** One of the user's own rooms, as the server knows it. */
export async function fetchOwnRoom({ id, communityId, buildingId }: Partial<OwnRoom>) {
  const all = { communityId, keywordSearch: '', currPage: 1, pageSize: 1000 }
  const { data, ...answer } = await fetchRoomsIn(buildingId, all)
  return { ...answer, data: data?.list?.find((room) => String(room.id) === String(id)) }
}

export const fetchAllRooms = () =>
  listOf(ask<{ devSn?: string; buildingId: string }[]>('/sqRoom/app/getListRooms', {}, quietly))

export const askToStay = ({ id: roomId, communityId }: OwnRoom, rentEndTime: string) =>
  ask('/persIdentityAuth/app/updateAccTime', { rentEndTime, roomId, communityId })

/** Whether door calls ring somebody; `id` is that of their membership. */
export const answerCalls = (id: string, isOn: boolean) =>
  ask('/sqRoomEmpRel/app/updateSipCallAnswer', { id, status: isOn ? 1 : 0 })

/** Writes the room's cards to its lock. Gives nothing when the lock hasn't taken them; the user has been told. */
export async function sendCards(room: OwnRoom) {
  if (!(await isReady())) return
  const answer = await ask<unknown[]>('/persEmpHousehold/app/getSyncCardDataList', { roomId: room.id })
  const isDone = answer.code === 0 && (await $sdkUtil.writeCard(room, answer.data ?? [], false))
  return isDone ? answer : undefined
}

/** The same for fingerprints. */
export async function sendFingerprints(room: OwnRoom) {
  if (!(await isReady())) return
  const answer = await ask<{ identity: unknown }[]>('/persEmpHousehold/app/getSyncFingerprintDataList', {
    roomId: room.id,
  })
  const rows = (answer.data ?? []).map((row) => ({ ...row, identity: JSON.stringify(row.identity) }))
  if (answer.code !== 0) return
  return (await $sdkUtil.syncFingerPrintToDevice(room, rows)) ? answer : undefined
}

/**
 * Whether somebody may add rooms themselves. In an office park only members of staff may: 1 they are, 0 they aren't;
 * empty in any other community.
 */
export async function propertyMembership(community?: Community): Promise<number | ''> {
  const industryType = community?.industryType ?? uniEnvConfigParams.industryType
  if (Number(industryType) !== officePark) return ''
  const kept = $getHomeInfo()
  if (!community) return 0
  const home =
    String(kept?.currentCommunity?.id) === String(community.id)
      ? kept
      : await $getHomePageData(community.id).catch(() => undefined)
  return Number(home?.isPropertyMember) === 1 ? 1 : 0
}
