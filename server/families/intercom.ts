import { ok, refuse, type Handlers } from '../reply.ts'
import { state } from '../state.ts'

/** What lets a phone into a room of the real-time service. Here nobody checks the signature. */
const roomPass = (roomId: string | number, userId: string) => ({
  trtcAppId: '1400000001',
  trtcUserId: userId,
  trtcSign: `sample-signature-${roomId}-${userId}`,
  trtcRoomId: roomId,
})

let lastRoom = 8000
const newCall = (devSn: string) =>
  ok({ ...roomPass(++lastRoom, `visitor-${lastRoom}`), devSn, relayIndex: 1 })

const doorOf = (devSn?: string) => state.doors.find((door) => door.devSn === devSn)

// Calls from door stations, cameras and alarms.
export const intercom: Handlers = {
  '/accCallRecord/app/getCallPass': ({ user, params }) => ok(roomPass(params.roomId!, user.id)),

  // A station in a building is named for it; the others serve the whole community.
  '/devDevice/h5/getDevDetailByDevSn': {
    open({ params }) {
      const door = doorOf(params.devSn)
      if (!door) return refuse('设备不存在，请扫描门禁机上的二维码')
      const building = state.buildings.find(
        ({ name, communityId }) => communityId === door.communityId && door.doorName.startsWith(name),
      )
      return ok({
        communityId: door.communityId,
        buildingId: building?.id ?? '',
        buildingName: building?.name ?? '',
      })
    },
  },
  '/sqRoom/h5/getByBuildingId': {
    open: ({ params }) =>
      ok(
        state.rooms
          .filter(({ buildingId }) => buildingId === params.buildingId)
          .map(({ id, name }) => ({ id, name })),
      ),
  },
  '/accCallRecord/h5/scanCallRoom': {
    open({ params }) {
      if (!doorOf(params.devSn) || !state.rooms.some(({ id }) => id === params.roomId))
        return refuse('该房间暂时无法呼叫')
      return newCall(params.devSn!)
    },
  },
  '/devDevice/app/enterTrtcRoomByCommunityId': {
    open: ({ params }) =>
      state.communities.some(({ id }) => id === params.communityId)
        ? newCall('1700000001')
        : refuse('该小区没有无人值守岗亭'),
  },
}
