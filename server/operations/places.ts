import cities from '../../src/locale/regions/cities.json' with { type: 'json' }
import { encrypt } from '../encryption.ts'
import { lockOf, ownsRoom, roomRow, roomsOf } from '../households.ts'
import { owner } from '../memberships.ts'
import { ok, paged, type Handler, type Handlers } from '../reply.ts'
import { state } from '../state.ts'

const inCity: Handler = ({ params: { cityCode } }) =>
  ok(
    state.communities
      .filter((row) => cityCode && row.cityCode.startsWith(cityCode))
      .map((row) => ({ ...row, aesid: encrypt(row.id), isOpenWxminiUploadPhoto: 1 })),
  )

const buildingsOf: Handler = ({ params }) =>
  ok(state.buildings.filter(({ communityId }) => communityId === params.communityId))

const named = ({ keywordSearch = '' }: Record<string, string>) => {
  return ({ name }: { name: string }) => name.includes(keywordSearch)
}

const byPhone = (phone?: string) => state.people.filter((one) => phone && one.phone === phone)

// Cities, communities, buildings and rooms: public lists and the user's own.
export const places: Handlers = {
  '/platCity/app/getCityList': {
    open: () =>
      ok(
        Object.entries(cities).map(([name, rows]) => ({
          name,
          areas: rows.map((row) => ({ ...row, first: name })),
        })),
      ),
  },

  '/sqCommunity/app/getCommunityByCityCode': inCity,
  '/sqCommunity/h5/getByCityCode': { open: inCity },
  '/sqBuilding/app/getBuildingByCommunityId': buildingsOf,
  '/sqBuilding/h5/getByCommunityId': { open: buildingsOf },
  '/sqRoom/app/getRoomByBuildingIdAndCommunityId'({ params }) {
    const owned = new Set(
      state.memberships.flatMap(({ identityType, roomId }) => (identityType === owner ? roomId : [])),
    )
    const rows = state.rooms
      .filter(({ buildingId }) => buildingId === params.buildingId)
      .map((room) => ({ ...roomRow(room), isBindOwner: Number(owned.has(room.id)) }))
    const isFiltered = params.isBindOwner === '0' || params.isBindOwner === '1'
    return ok(
      isFiltered ? rows.filter(({ isBindOwner }) => isBindOwner === Number(params.isBindOwner)) : rows,
    )
  },
  '/sqRoom/h5/getRoomListByAesBuildingId': {
    open: ({ params }) =>
      ok(
        state.rooms
          .filter(({ buildingId }) => buildingId === params.buildingId)
          .map(({ id, name }) => ({ id, name })),
      ),
  },

  '/sqRoom/app/listByBuildId': ({ params }) =>
    ok(state.rooms.filter(({ buildingId }) => buildingId === params.buildId).map(roomRow)),
  '/sqRoom/app/getById': ({ params }) => ok(state.rooms.find(({ id }) => id === params.id)),
  '/sqBuilding/app/getById': ({ params }) => ok(state.buildings.find(({ id }) => id === params.id)),

  // A landlord's buildings and rooms, for tenants who know the landlord's phone number.
  '/sqBuilding/app/getBuildingListByPhone'({ params }) {
    const rooms = byPhone(params.phone).flatMap((person) =>
      roomsOf(person)
        .filter(({ id }) => ownsRoom(person, id))
        .map(roomRow)
        .filter(({ industryType }) => industryType === 3),
    )
    return ok(
      state.buildings
        .filter(({ id }) => rooms.some(({ buildingId }) => buildingId === id))
        .map((building) => {
          const { name, cityName, verifyType } = state.communities.find(
            ({ id }) => id === building.communityId,
          )!
          return { ...building, communityName: name, cityName, verifyType, policeStationName: '南山派出所' }
        }),
    )
  },
  '/sqRoom/app/getListByBuildingId': ({ params }) =>
    ok(
      byPhone(params.phone).flatMap((person) =>
        roomsOf(person).filter(
          ({ id, buildingId }) => buildingId === params.buildingId && ownsRoom(person, id),
        ),
      ),
    ),

  // The current user's own rooms and buildings.
  '/sqRoom/app/getAllRooms': ({ user, params }) =>
    ok(
      roomsOf(user)
        .filter(({ communityId }) => communityId === params.communityId)
        .map(roomRow),
    ),
  '/sqRoom/app/getListRooms': ({ user }) =>
    ok(roomsOf(user).map((room) => ({ ...roomRow(room), devSn: lockOf(room.id)?.devSn }))),
  '/sqBuilding/app/getListBuilding'({ user, params }) {
    const rooms = roomsOf(user)
    const rows = state.buildings
      .filter(({ communityId }) => !Number(params.communityId) || communityId === params.communityId)
      .filter(named(params))
      .map((building) => ({
        ...building,
        communityName: state.communities.find(({ id }) => id === building.communityId)!.name,
        num: rooms.filter(({ buildingId }) => buildingId === building.id).length,
      }))
    return paged(
      rows.filter(({ num }) => num > 0),
      params,
    )
  },
}
