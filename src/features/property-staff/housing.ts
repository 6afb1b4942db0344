// The buildings and rooms of a community, for property staff.
import { useHandedRecord } from '@/components'
import { currentCommunity } from '@/records'
import { load } from '@/request'

export interface Building {
  id: string
  name: string
  communityName: string
  /** The number of rooms, and how many of them are vacant. */
  num?: number
  unwantedNum?: number
}

export interface Room {
  id: string
  name: string
  /** The state of the room as text, such as `vacant`. */
  type?: string
  communityId: string
  communityName: string
  buildingName: string
  /** The type of the community, such as `rental`. */
  industryType?: number
}

export const vacant = '空置'

export const fetchBuildings = (currPage: number) =>
  load<{ list: Building[] }>('/sqBuilding/app/getListByPage', {
    communityId: currentCommunity()?.id,
    currPage,
    pageSize: 10,
    keywordSearch: '',
    isShowLoad: true,
  })

/** The room counts of a building, by their labels. */
export const fetchRoomCountsByState = (buildingId: string) =>
  load<Record<string, number> | null>('/sqRoom/app/statisticalByBuildingId', { buildingId })

/** A row of the list: the name of a floor, or two of its rooms side by side. */
export type Row = { floor: string } | { rooms: Room[] }

/** Rooms by the name of their floor. Some servers send null for a floor without rooms. */
type Floors = Record<string, Room[] | null>

/** Rows are short, so that the list can render a thousand rooms bit by bit. */
export const rowsOf = (floors: Floors): Row[] =>
  Object.entries(floors).flatMap(([floor, rooms]) => [
    { floor },
    ...(rooms ?? []).flatMap((_, at, all) => (at % 2 ? [] : [{ rooms: all.slice(at, at + 2) }])),
  ])

const fetchFloors = (buildingId: string) =>
  load<Floors | null>('/sqRoom/app/getInfoByBuildingId', { buildingId })

/** Numbered floors come first, in ascending order, as in every JavaScript object. */
export async function fetchRooms(buildingId: string) {
  const answer = await fetchFloors(buildingId)
  return { ...answer, data: rowsOf(answer.data ?? {}) }
}

export const useHandedBuilding = (text?: string) =>
  useHandedRecord<Building>(text, ({ id }) => load<Building>('/sqBuilding/app/getById', { id }))

export const useHandedRoom = (text?: string) =>
  useHandedRecord<Room>(text, async ({ id }) => {
    const room = await load<{ buildingId: string } | undefined>('/sqRoom/app/getById', { id })
    if (!room.data) return { ...room, data: undefined }
    const { data, ...answer } = await fetchFloors(room.data.buildingId)
    const rooms = Object.values(data ?? {}).flat()
    return { ...answer, data: rooms.find((one) => String(one?.id) === String(id)) ?? undefined }
  })
