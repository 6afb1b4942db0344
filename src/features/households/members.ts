// The people of a room.
import { pattern, placePath, withSeconds } from '@/common/format'
import { useHandedRecord } from '@/components'
import { ask } from '@/request'

export interface Member {
  /** Of the membership: the same person has another one in every room. */
  id: string
  empId: string
  roomId: string
  communityId: string
  name: string
  /** 0 male, 1 female. */
  gender: number
  phone?: string
  certNo?: string
  /** 0 lives there, 1 owner, 2 family, 3 tenant. */
  identityType?: number
  /** Of the community. */
  industryType?: number
  /** Addresses joined by ",". */
  faceImage?: string
  faceCount?: number
  /** The stay, "YYYY-MM-DD HH:mm:ss". */
  chenkInTime?: string
  expireEndTime?: string
  isSipCallAnswer?: number
  isAppAddMemberCanAddCard?: number
  appUploadFaceImageNumber?: number
}

export interface Fingerprint {
  id: string | number
  /** Its number in the lock. */
  fanxuFingerId?: string | number
}

export interface MemberDetails extends Member {
  certType?: number
  /** Joined by ",". */
  cardNos?: string
  isBindDoorLock?: number | boolean
  persBioFingerprintList?: Fingerprint[]
  /** `fingerprintSyncMode` 1: the lock learns fingers itself. */
  sqCommunityParam?: { fingerprintSyncMode?: number }
}

export const ownerType = 1
export const tenantType = 3

const quietly = { isShowLoading: false }

export const fetchMembers = (roomId: string) =>
  ask<Member[]>('/persEmpHousehold/app/getRoomEmpList', { roomId }, quietly)
export const fetchDetails = (roomEmpRelId: string) =>
  ask<MemberDetails>('/persEmpHousehold/app/getByRoomEmpRelId', { roomEmpRelId }, quietly)

export const useHandedMember = (text?: string) =>
  useHandedRecord<MemberDetails>(text, ({ id }) => fetchDetails(id))

export const leaveRoom = (roomId: string) => ask('/sqRoomEmpRel/app/exitRoom', { roomId })
export const removeMember = ({ id }: Member) => ask('/sqRoomEmpRel/app/deleteById', { id })

export const minuteText = (time = Date.now()) => pattern(new Date(time), 'yyyy-MM-dd HH:mm')
/** Where the end of a stay begins to be chosen. */
export const tomorrow = () => minuteText(Date.now() + 24 * 3600_000)
/** A stay whose end is set lasts a minute at least. */
export const isStay = (from: string, to: string) => !to || from.slice(0, 16) < to.slice(0, 16)

export const saveStay = ({ empId, roomId }: Member, from: string, to: string) =>
  ask('/sqRoomEmpRel/app/updateById', {
    empId,
    roomId,
    chenkInTime: withSeconds(from),
    expireEndTime: withSeconds(to),
  })

export const savePerson = (fields: { id: string; phone: string; name: string; gender: string }) =>
  ask('/persEmpHousehold/app/updateInfoByEmpId', fields)

/** Tenants of all rooms that the user lets. */
export interface Tenant {
  name?: string
  gender: number
  images?: string[]
  communityName: string
  /** Joined by ",". */
  roomName?: string | null
}
export const fetchTenants = (choice: { communityId?: string; keywordSearch?: string; currPage: number }) =>
  ask<{ list: Tenant[] }>('/persEmpHousehold/app/getTenementList', { ...choice }, quietly)

export const roomsText = ({ communityName, roomName }: Tenant) =>
  roomName
    ?.split(',')
    .map((name) => placePath(communityName, name))
    .join()
