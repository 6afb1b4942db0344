import { alarms, cameras, readings } from '../alarms.ts'
import { findDoor } from '../households.ts'
import type { Person } from '../people.ts'
import { ok, refuse, type Handlers } from '../reply.ts'
import { state } from '../state.ts'
import { keepFile } from '../uploads.ts'

/** The credentials for a room of the real-time service. Nothing checks the signature here. */
const roomPass = (roomId: string | number, userId: string) => ({
  trtcAppId: '1400000001',
  trtcUserId: userId,
  trtcSign: `sample-signature-${roomId}-${userId}`,
  trtcRoomId: roomId,
})

let lastRoom = 8000
const newCall = (devSn: string) =>
  ok({ ...roomPass(++lastRoom, `visitor-${lastRoom}`), devSn, relayIndex: 1 })

const alarmOf = (user: Person, id?: string) =>
  alarms.ofCameras.find((alarm) => alarm.id === id && user.staffOf.includes(alarm.communityId))

const inCommunity = (params: Record<string, string>) => (row: { communityId: string }) =>
  row.communityId === params.communityId

const page = (rows: readonly unknown[], { currPage = '1', pageSize = '10' }: Record<string, string>) =>
  rows.slice((Number(currPage) - 1) * Number(pageSize), Number(currPage) * Number(pageSize))

// Calls from door stations, cameras and alarms.
export const intercom: Handlers = {
  '/accCallRecord/app/getCallPass': ({ user, params }) => ok(roomPass(params.roomId!, user.id)),

  '/devDevice/h5/getDevDetailByDevSn': {
    open({ params }) {
      const door = findDoor(params.devSn)
      if (!door) return refuse('设备不存在，请扫描门禁机上的二维码')
      const building = state.buildings.find(({ id }) => id === door.buildingId)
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
      if (!findDoor(params.devSn) || !state.rooms.some(({ id }) => id === params.roomId))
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

  '/devVideoDevice/app/getAllList': ({ params }) => ok(cameras.filter(inCommunity(params))),

  // Without a status, returns the alarms that staff still have to handle; with -1, all of them.
  '/camAlarmEventLog/app/list': ({ user, params }) =>
    ok({
      list: alarms.ofCameras.filter(
        (alarm) =>
          alarm.communityId === params.communityId &&
          alarmOf(user, alarm.id) &&
          (params.handleStatus === '-1' || alarm.handleStatus < 4),
      ),
    }),
  '/camAlarmEventLog/app/getById'({ user, params }) {
    const alarm = alarmOf(user, params.id)
    return alarm ? ok(alarm) : refuse('告警不存在')
  },
  async '/camAlarmEventLog/app/hande'({ user, params, files }) {
    const alarm = alarmOf(user, params.id)
    if (!alarm) return refuse('告警不存在')
    const handleStatus = Number(params.handleStatus)
    if (handleStatus === 2 && alarm.handleStatus !== 1) return refuse('该告警已有人处理')
    alarm.handleStatus = handleStatus
    if (params.handleOpinions) {
      const { handleOpinions, handlePosition } = params
      Object.assign(alarm, { handleOpinions, handlePosition })
    }
    if (files.imageFiles) alarm.handleImage = await keepFile(files.imageFiles)
    if (files.videoFile) alarm.handleVideo = await keepFile(files.videoFile)
    return ok()
  },

  '/alarmEvent/app/alarmEventList': ({ params }) =>
    ok({ alarmList: page(alarms.ofSensors.filter(inCommunity(params)), params) }),
  '/alarmEvent/app/getAllAiData': ({ params }) => ok(page(readings.filter(inCommunity(params)), params)),
  '/alarmEvent/app/getAlarmDetail'({ params }) {
    const alarm = alarms.ofSensors.find(({ id }) => id === params.id)
    return alarm ? ok(alarm) : refuse('报警不存在')
  },
  '/alarmEvent/app/operate'({ params }) {
    const alarm = alarms.ofSensors.find(({ id }) => id === params.id)
    if (!alarm) return refuse('报警不存在')
    alarm.status = Number(params.status)
    return { ...ok(undefined, ''), message: alarm.status === 7 ? '已忽略' : '已确认' }
  },
}
