// Buildings and their rooms, as staff see them.
import { useHandedRecord } from '@/components'
import { currentCommunity } from '@/records'
import { ask } from '@/request'

export interface Building {
  id: string
  name: string
  communityName: string
  /** How many rooms it has, and how many of them are vacant. */
  num?: number
  unwantedNum?: number
}

export interface Room {
  id: string
  name: string
  /** In words. */
  type?: string
  communityId: string
  communityName: string
  buildingName: string
  /** Of the community. */
  industryType?: number
}

export const vacant = '空置'

const quietly = { isShowLoading: false }

export const fetchBuildings = (currPage: number) =>
  ask<{ list: Building[] }>(
    '/sqBuilding/app/getListByPage',
    { communityId: currentCommunity()?.id, currPage, pageSize: 10, keywordSearch: '', isShowLoad: true },
    quietly,
  )

/** Counts of a building's rooms, by what is counted. */
export const fetchRoomCounts = (buildingId: string) =>
  ask<Record<string, number> | null>('/sqRoom/app/statisticalByBuildingId', { buildingId }, quietly)

/** A floor's name, or two rooms that stand side by side below it. */
export type Row = { floor: string } | { rooms: Room[] }

/** By their names; some servers send null for one without rooms. */
type Floors = Record<string, Room[] | null>

/** Small enough for a list of a thousand rooms to be drawn bit by bit. */
export const rowsOf = (floors: Floors): Row[] =>
  Object.entries(floors).flatMap(([floor, rooms]) => [
    { floor },
    ...(rooms ?? []).flatMap((_, at, all) => (at % 2 ? [] : [{ rooms: all.slice(at, at + 2) }])),
  ])

const fetchFloors = (buildingId: string) =>
  ask<Floors | null>('/sqRoom/app/getInfoByBuildingId', { buildingId }, quietly)

/** Numbered floors come first, from the lowest. */
export async function fetchRooms(buildingId: string) {
  const answer = await fetchFloors(buildingId)
  return { ...answer, data: rowsOf(answer.data ?? {}) }
}

export const useHandedBuilding = (text?: string) =>
  useHandedRecord<Building>(text, ({ id }) => ask<Building>('/sqBuilding/app/getById', { id }, quietly))

export const useHandedRoom = (text?: string) =>
  useHandedRecord<Room>(text, async ({ id }) => {
    const room = await ask<{ buildingId: string } | undefined>('/sqRoom/app/getById', { id }, quietly)
    if (!room.data) return { ...room, data: undefined }
    const { data, ...answer } = await fetchFloors(room.data.buildingId)
    const rooms = Object.values(data ?? {}).flat()
    return { ...answer, data: rooms.find((one) => String(one?.id) === String(id)) ?? undefined }
  })
