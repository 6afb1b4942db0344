// The members of a room.
import { minuteText, placePath, withSeconds } from '@/common/format'
import { useHandedRecord } from '@/components'
import { request, load } from '@/request'

export interface Member {
  /** Id of the membership. The same person has a different one in each room. */
  id: string
  empId: string
  roomId: string
  communityId: string
  name: string
  /** 0 male, 1 female. */
  gender: number
  phone?: string
  certNo?: string
  /** 0 resident, 1 owner, 2 family, 3 tenant. */
  identityType?: number
  /** The community's industry type. */
  industryType?: number
  /** URLs of the photos, separated by commas. */
  faceImage?: string
  faceCount?: number
  /** Start and end of the stay, "YYYY-MM-DD HH:mm:ss". */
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
  /** Separated by commas. */
  cardNos?: string
  isBindDoorLock?: number | boolean
  persBioFingerprintList?: Fingerprint[]
  /** `fingerprintSyncMode` is 1 if the lock scans the fingers itself. */
  sqCommunityParam?: { fingerprintSyncMode?: number }
}

export const ownerType = 1
export const tenantType = 3

export const fetchMembers = (roomId: string) =>
  load<Member[]>('/persEmpHousehold/app/getRoomEmpList', { roomId })
export const fetchDetails = (roomEmpRelId: string) =>
  load<MemberDetails>('/persEmpHousehold/app/getByRoomEmpRelId', { roomEmpRelId })

export const useHandedMember = (text?: string) =>
  useHandedRecord<MemberDetails>(text, ({ id }) => fetchDetails(id))

export const leaveRoom = (roomId: string) => request('/sqRoomEmpRel/app/exitRoom', { roomId })
export const removeMember = ({ id }: Member) => request('/sqRoomEmpRel/app/deleteById', { id })

/** Sets whether door calls ring for a member. */
export const setMemberDoorCalls = (membershipId: string, isOn: boolean) =>
  request('/sqRoomEmpRel/app/updateSipCallAnswer', { id: membershipId, status: isOn ? 1 : 0 })

/** The suggested end of a stay, 24 hours from now. */
export const tomorrow = () => minuteText(Date.now() + 24 * 3600_000)
/** Whether a stay is valid: it has no end, or lasts at least a minute. */
export const isValidStay = (from: string, to: string) => !to || from.slice(0, 16) < to.slice(0, 16)

export const saveStay = ({ empId, roomId }: Member, from: string, to: string) =>
  request('/sqRoomEmpRel/app/updateById', {
    empId,
    roomId,
    chenkInTime: withSeconds(from),
    expireEndTime: withSeconds(to),
  })

export const savePerson = (fields: { id: string; phone: string; name: string; gender: string }) =>
  request('/persEmpHousehold/app/updateInfoByEmpId', fields)

/** A tenant of one or more of the user's rooms. */
export interface Tenant {
  name?: string
  gender: number
  images?: string[]
  communityName: string
  /** Separated by commas. */
  roomName?: string | null
}
export const fetchTenants = (filter: { communityId?: string; keywordSearch?: string; currPage: number }) =>
  load<{ list: Tenant[] }>('/persEmpHousehold/app/getTenementList', { ...filter })

export const roomsText = ({ communityName, roomName }: Tenant) =>
  roomName
    ?.split(',')
    .map((name) => placePath(communityName, name))
    .join()
