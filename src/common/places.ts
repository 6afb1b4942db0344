// Cities, their communities, and the buildings and rooms in these.
//
// No request shows the loading indicator: lists and fields have their own.
import { ref } from 'vue'
import { currentCommunity, type Community } from '@/records'
import { listOf, load } from '@/request'

/** A community, as listed for users who aren't its members. */
export interface ListedCommunity extends Community {
  /** Its encrypted id, for links that anybody may open. */
  aesid?: string
  /** 1: the community asks for a photo of the user's face. */
  isOpenWxminiUploadPhoto?: number
  /** 1: the identity verification asks for the ethnic group. */
  isEnableNation?: number
}

export interface Building {
  id: string
  name: string
}

export interface Room {
  id: string
  name: string
  communityId?: string
  communityName?: string
  buildingId?: string
  buildingName?: string
  /** The industry type of its community; 1 if absent. */
  industryType?: number
  /** The room's type in an office park: see `$getRoomTypeInfo`. */
  type?: number
  isAppApplyInCompulsorySelfie?: number
}

const fetchRows = <Row>(path: string, data: Record<string, unknown> = {}, method?: 'POST') =>
  listOf(load<Row[]>(path, path.includes('/h5/') ? { ...data, isForceLogin: false } : data, { method }))

/** The communities to which the user belongs. */
export const fetchOwnCommunities = () =>
  fetchRows<Community>('/appUser/app/getCommunityList', { cityCode: '' })

export const fetchCommunityById = (communityId?: string | number) =>
  load<Community | undefined>(
    '/sqCommunity/app/getByCommunityId',
    { communityId, isForceLogin: false },
    { hasCallback: true },
  )
/** The community's name, unless it is the current one: a link may lead to a like-named room or venue elsewhere. */
export function useOtherCommunityName(id?: string | number) {
  const name = ref<string>()
  if (id && String(id) !== String(currentCommunity()?.id))
    void fetchCommunityById(id).then(({ data }) => (name.value = data?.name))
  return name
}

export const fetchCommunities = (cityCode: string, { withoutAccount = false } = {}) =>
  fetchRows<ListedCommunity>(
    withoutAccount ? '/sqCommunity/h5/getByCityCode' : '/sqCommunity/app/getCommunityByCityCode',
    { cityCode },
  )

export const fetchBuildings = (
  communityId: string,
  { withoutAccount, method }: { withoutAccount?: boolean; method?: 'POST' } = {},
) =>
  fetchRows<Building>(
    withoutAccount ? '/sqBuilding/h5/getByCommunityId' : '/sqBuilding/app/getBuildingByCommunityId',
    { communityId },
    method,
  )

/** `filter` narrows the list; pages for installers use it. */
export const fetchRooms = (communityId: string, buildingId: string, filter: Record<string, unknown> = {}) =>
  fetchRows<Room>('/sqRoom/app/getRoomByBuildingIdAndCommunityId', { communityId, buildingId, ...filter })

/** Works without an account, but the rooms have only ids and names. */
export const fetchRoomsWithoutAccount = (buildingId: string) =>
  fetchRows<Room>('/sqRoom/h5/getRoomListByAesBuildingId', { buildingId })

/** The current user's rooms in a community. */
export const fetchOwnRooms = (communityId: string, method?: 'POST') =>
  fetchRows<Room>('/sqRoom/app/getAllRooms', { communityId }, method)

export const allCities = '0'

/** A city's code begins with that of its province. For a municipality the two are the same. */
export const isInCity = ({ cityCode }: Pick<Community, 'cityCode'>, city: string) =>
  city === allCities || (cityCode?.startsWith(city) ?? false)
