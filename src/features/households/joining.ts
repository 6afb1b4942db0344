// Joining a room: the data that the pages pass on to the application form, and the requests.
import { $getIdentityTypeList } from '@/common/codeTables'
import { $isBrask, officeParkIndustryType } from '@/common/edition'
import { $t } from '@/locale'
import { $platformObj, type HomeRecord } from '@/records'
import { request, listOf, load } from '@/request'

export const [owner, family, tenant] = ['1', '2', '3'] as const
/** The industry type of rental flats. */
export const rental = 3

/** The title of the pages for joining a room. The Chinese text is here because no translation table has it. */
export const joiningTitle = () => ($platformObj.isCN() ? '身份认证' : $t('identity'))

/** The room that the user wants to join. */
export interface RoomToJoin {
  communityId: string
  buildingId: string
  roomId: string
  industryType: number
  roomType?: number
  isAppApplyInCompulsorySelfie?: number
  verifyType?: number
  appIdentityAuthFieldCtrl?: string
  appIdentityAuthFieldHideCtrl?: string
  /** The landlord's phone number, if the user has found the room by it. */
  phone?: string
  name?: string
  communityName?: string
}

/** The identity types with which the user can join a room. `preselected` may be empty. */
export function identitiesOf({ industryType, roomType }: RoomToJoin) {
  const all = $getIdentityTypeList(roomType, industryType)
  if (Number(industryType) === rental)
    return {
      options: $getIdentityTypeList(undefined, industryType).filter(({ key }) => key !== owner),
      preselected: tenant as string,
    }
  if (Number(industryType) !== officeParkIndustryType) return { options: all, preselected: '' }
  return { options: all, preselected: (all[$isBrask() ? 0 : 1] ?? all[0]!).key }
}

/** `…FieldCtrlDto` tells which fields of the form are required, `…HideCtrlDto` which are hidden: "1" for yes. */
export interface CommunityToJoin extends HomeRecord {
  appIdentityAuthFieldCtrlDto?: Record<string, unknown>
  appIdentityAuthFieldHideCtrlDto?: Record<string, unknown>
}

export const fetchCommunity = (communityId: string) =>
  load<CommunityToJoin>('/appHomePage/app/getHomePageData', { communityId, isForceLogin: false })

export const apply = (fields: Record<string, unknown>) =>
  request('/persIdentityAuth/app/houseAuth', fields, { method: 'POST' })

/** A building in which a landlord has rooms to let. */
export interface LandlordBuilding {
  id: string
  name: string
  communityId: string
  communityName: string
  cityName: string
  policeStationName: string
  verifyType?: number
}
export const fetchLandlordBuildings = (phone: string) =>
  load<LandlordBuilding[]>('/sqBuilding/app/getBuildingListByPhone', { phone })
export const fetchLandlordRooms = (buildingId: string, phone?: string) =>
  listOf(load<{ id: string; name: string }[]>('/sqRoom/app/getListByBuildingId', { buildingId, phone }))
