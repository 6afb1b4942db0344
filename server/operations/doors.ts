import { randomUUID } from 'node:crypto'
import qrcode from 'qrcode'
import { encrypt } from '../encryption.ts'
import { communityIdsOf, findDoor, membershipIn } from '../households.ts'
import { positionOf } from '../openings.ts'
import type { Person } from '../people.ts'
import { ok, paged, refuse, type Handler, type Handlers } from '../reply.ts'
import { state } from '../state.ts'
import { timeText } from '../time.ts'

const remotely = 8

/** The doors that the user may open, in one community or in all of them. */
function doorsOf(user: Person, communityId: string | null) {
  const own = communityIdsOf(user)
  return state.doors.filter(
    (door) =>
      own.includes(door.communityId) &&
      (!communityId || door.communityId === communityId) &&
      (!door.roomId || membershipIn(user, door.roomId)),
  )
}

function record(
  { id, realName }: Person,
  devSn: string,
  eventType: number,
  eventTime = timeText(new Date()),
) {
  const opening = {
    userId: id,
    ...positionOf(findDoor(devSn)),
    empName: realName,
    eventTime,
    eventType,
    captureImage: '',
  }
  state.openings.push({ id: String(9500 + state.openings.length), ...opening })
  state.openings.sort((one, other) => (one.eventTime < other.eventTime ? 1 : -1))
}

/** Some stations take calls in a video room, which the phone can only join with a signature. */
const withRoom = (door: (typeof state.doors)[number]) =>
  door.sipMode === 1
    ? {
        ...door,
        userSig: `sample-signature-${door.doorId}`,
        appId: encrypt('1400000001'),
        roomId: door.doorId,
      }
    : door

/** Opens a door through the server, if the user may open it. */
export const openOwnDoor: Handler = ({ user, params }) => {
  const door = doorsOf(user, null).find(({ devSn }) => devSn === params.devSn)
  if (!door) return refuse('您没有该门的开门权限')
  if (!door.connectionStatus) return refuse('设备不在线')
  record(user, door.devSn, remotely)
  return ok(undefined, '开门成功')
}

interface OpenEvent {
  devSn: string
  eventType: number
  eventTime: string
}

// The doors that a user may open, the log of openings, and the user's pass code.
export const doors: Handlers = {
  '/sqDoor/app/getDoorRole': ({ user, params, headers }) =>
    ok(doorsOf(user, params.communityId || headers.get('communityId')).map(withRoom)),

  '/sqDoor/app/getAllDoorRole': ({ user }) => ok(doorsOf(user, null)),

  '/sqDoor/app/getVideoDeviceList': ({ user, params }) =>
    ok(
      doorsOf(user, params.communityId || null)
        .filter(({ isSupportSipVideo }) => isSupportSipVideo)
        .map((door) => ({ ...withRoom(door), intercomMode: door.sipMode, captureImage: '' })),
    ),

  '/accEventlog/app/add'({ user, json }) {
    for (const { devSn, eventType, eventTime } of json as OpenEvent[])
      record(user, devSn, eventType, eventTime)
    return ok()
  },

  '/accEventlog/app/getOpenDoorLog': ({ user, params }) =>
    paged(
      state.openings.filter(
        ({ userId, communityId }) =>
          userId === user.id && (!params.communityId || communityId === params.communityId),
      ),
      params,
    ),

  // The app signs in here for openings that don't go through the maker's plug-ins.
  '/appUserSdk/login': {
    open({ params }) {
      const person = state.people.find(({ phone }) => phone === params.account)
      if (!person?.password || !params.appSecret) return refuse('账号不存在')
      person.accessToken ||= randomUUID()
      return ok({ accessToken: person.accessToken })
    },
  },

  '/appBluetoothSdk/addEventLog'({ user, json }) {
    for (const { devSn, eventType } of json as OpenEvent[]) record(user, devSn, eventType)
    return ok()
  },

  async '/appUser/app/getPersonalPasscode'({ user }) {
    const picture = await qrcode.toString(`pass-${user.id}-${Date.now()}`, { type: 'svg', margin: 2 })
    const qrCodeBase64 = `data:image/svg+xml;base64,${btoa(picture)}`
    return ok({ qrCodeBase64, expiresTime: 5 * 60_000 })
  },

  '/devDevice/app/uploadRemainingBattery': () => ok(),
  '/devDevice/app/uploadFirmVersion': () => ok(),
  '/devDevice/app/configSimNumber': () => ok(),
}
