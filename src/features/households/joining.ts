// Asking to belong to a room: what the pages on the way hand to the form, and what the form sends.
import { $getIdentityTypeList } from '@/common/codeTables'
import { $isBrask, officePark } from '@/common/edition'
import { $t } from '@/locale'
import { $platformObj, type HomeRecord } from '@/records'
import { ask, listOf } from '@/request'

export const [owner, family, tenant] = ['1', '2', '3'] as const
/** The industry type of flats to let. */
export const rental = 3

/** How the pages on the way are called; no table has a Chinese text for it. */
export const joiningTitle = () => ($platformObj.isCN() ? '身份认证' : $t('identity'))

/** The room that somebody wants to join. */
export interface House {
  communityId: string
  buildingId: string
  roomId: string
  industryType: number
  roomType?: number
  isAppApplyInCompulsorySelfie?: number
  verifyType?: number
  appIdentityAuthFieldCtrl?: string
  appIdentityAuthFieldHideCtrl?: string
  /** Of the landlord by whose phone number the room was found. */
  phone?: string
  name?: string
  communityName?: string
}

/** As what somebody may join: the choices, and the one that holds until another is chosen. */
export function identitiesOf({ industryType, roomType }: House) {
  const all = $getIdentityTypeList(roomType, industryType)
  if (Number(industryType) === rental)
    return {
      options: $getIdentityTypeList(undefined, industryType).filter(({ key }) => key !== owner),
      first: tenant as string,
    }
  if (Number(industryType) !== officePark) return { options: all, first: '' }
  return { options: all, first: (all[$isBrask() ? 0 : 1] ?? all[0]!).key }
}

/** What the community demands of the form and leaves out, by field: "1" for yes. */
export interface JoinedCommunity extends HomeRecord {
  appIdentityAuthFieldCtrlDto?: Record<string, unknown>
  appIdentityAuthFieldHideCtrlDto?: Record<string, unknown>
}

export const fetchCommunity = (communityId: string) =>
  ask<JoinedCommunity>(
    '/appHomePage/app/getHomePageData',
    { communityId, isForceLogin: false },
    { isShowLoading: false },
  )

export const apply = (fields: Record<string, unknown>) =>
  ask('/persIdentityAuth/app/houseAuth', fields, { method: 'POST' })

/** One building in which a landlord has rooms to let. */
export interface LandlordBuilding {
  id: string
  name: string
  communityId: string
  communityName: string
  cityName: string
  policeStationName: string
  verifyType?: number
}

const quietly = { isShowLoading: false }
export const fetchLandlordBuildings = (phone: string) =>
  ask<LandlordBuilding[]>('/sqBuilding/app/getBuildingListByPhone', { phone }, quietly)
export const fetchLandlordRooms = (buildingId: string, phone?: string) =>
  listOf(
    ask<{ id: string; name: string }[]>('/sqRoom/app/getListByBuildingId', { buildingId, phone }, quietly),
  )
