// Where people live and work: cities have communities, those have buildings, and buildings have rooms.
//
// Everything is read without the loading indicator: lists and fields show by themselves that they wait. `h5` asks
// for what somebody without an account may see, too.
import { ref } from 'vue'
import { currentCommunity, type Community } from '@/records'
import { ask, listOf } from '@/request'

/** A community as those who aren't members find it. */
export interface ListedCommunity extends Community {
  /** Its enciphered id, for links that anybody may open. */
  aesid?: string
  /** 1: it asks for a photo of the face. */
  isOpenWxminiUploadPhoto?: number
  /** 1: the verification of one's identity asks for the ethnic group. */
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
  /** Of its community; 1 where none is given. */
  industryType?: number
  /** Of an office park's rooms, as `$getRoomTypeInfo` names them. */
  type?: number
  isAppApplyInCompulsorySelfie?: number
}

export type Audience = 'app' | 'h5'

const read = <Row>(path: string, data: Record<string, unknown> = {}, method?: 'POST') =>
  listOf(
    ask<Row[]>(path, path.includes('/h5/') ? { ...data, isForceLogin: false } : data, {
      isShowLoading: false,
      method,
    }),
  )

/** The communities to which the user belongs. */
export const fetchOwnCommunities = () => read<Community>('/appUser/app/getCommunityList', { cityCode: '' })

export const fetchCommunityOf = (communityId?: string | number) =>
  ask<Community | undefined>(
    '/sqCommunity/app/getByCommunityId',
    { communityId, isForceLogin: false },
    { isShowLoading: false, hasCallback: true },
  )
/** The name of a community that isn't the user's own: a link or a code may mean something elsewhere that is called alike. */
export function useOtherCommunity(id?: string | number) {
  const name = ref<string>()
  if (id && String(id) !== String(currentCommunity()?.id))
    void fetchCommunityOf(id).then(({ data }) => (name.value = data?.name))
  return name
}

export const fetchCommunities = (cityCode: string, audience: Audience = 'app') =>
  read<ListedCommunity>(
    audience === 'app' ? '/sqCommunity/app/getCommunityByCityCode' : '/sqCommunity/h5/getByCityCode',
    { cityCode },
  )

export const fetchBuildings = (communityId: string, audience: Audience = 'app', method?: 'POST') =>
  read<Building>(
    audience === 'app' ? '/sqBuilding/app/getBuildingByCommunityId' : '/sqBuilding/h5/getByCommunityId',
    { communityId },
    method,
  )

/** `filter` narrows them, as the pages for installers do. */
export const fetchRooms = (communityId: string, buildingId: string, filter: Record<string, unknown> = {}) =>
  read<Room>('/sqRoom/app/getRoomByBuildingIdAndCommunityId', { communityId, buildingId, ...filter })

/** For anybody: only their ids and names. */
export const fetchPublicRooms = (buildingId: string) =>
  read<Room>('/sqRoom/h5/getRoomListByAesBuildingId', { buildingId })

/** The user's own rooms in a community. */
export const fetchOwnRooms = (communityId: string, method?: 'POST') =>
  read<Room>('/sqRoom/app/getAllRooms', { communityId }, method)

export const allCities = '0'

/** A city's code begins with its province's, and a municipality has no longer one. */
export const isInCity = ({ cityCode }: Pick<Community, 'cityCode'>, city: string) =>
  city === allCities || (cityCode?.startsWith(city) ?? false)
