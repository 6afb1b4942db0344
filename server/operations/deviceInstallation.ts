import { newDoor } from '../devices.ts'
import { findDoor, findRoom, membershipIn } from '../households.ts'
import { newMembership, owner } from '../memberships.ts'
import type { Person } from '../people.ts'
import { ok, refuse, type Ask, type Handler, type Handlers } from '../reply.ts'
import { newId, state } from '../state.ts'

const isInstaller = ({ installEmpType, staffOf }: Person, communityId = '') =>
  installEmpType !== -1 && staffOf.includes(communityId)
const notAllowed = () => refuse('无权限操作')

/** Changes the device with the given serial number, if the user may install it. */
const change =
  (fieldsOf: (params: Ask['params']) => object = () => ({})): Handler =>
  ({ user, params }) => {
    const device = findDoor(params.devSn)
    if (!device) return refuse('设备不存在')
    if (!isInstaller(user, device.communityId)) return notAllowed()
    Object.assign(device, fieldsOf(params))
    return ok()
  }

function addRoom(name: string, buildingId: string, communityId: string) {
  state.rooms.push({ id: newId(), name, buildingId, communityId, type: 0 })
}

const isCount = (text = '') => /^\d{1,2}$/.test(text) && Number(text) > 0

// Installation of door devices, up to the handover to their owners.
export const deviceInstallation: Handlers = {
  '/devDevice/app/configApn': change(),
  '/devDevice/app/updateDeviceIP': change(),
  '/devDevice/app/setDevAccSupperPassword': change(),
  '/devDevice/app/updateAccLockDriverDelay': change(({ accLockDriverDelay }) => ({
    accKeepOpenTs: Number(accLockDriverDelay),
  })),

  '/devDevice/app/getDeviceOnlineStatus'({ params }) {
    const device = findDoor(params.devSn)
    return device ? ok({ onlineStatus: device.connectionStatus }) : refuse('设备不存在')
  },

  '/devDevice/app/add'({ user, params: { communityId = '', devSn = '', ...params } }) {
    if (!isInstaller(user, communityId)) return notAllowed()
    if (findDoor(devSn)) return refuse('该设备已添加')
    const building = state.buildings.find(({ id }) => id === params.buildingId)
    const room = params.doorType === '2' ? findRoom(params.roomId) : undefined
    if (params.doorType !== '0' && !building) return refuse('请选择楼栋')
    if (params.doorType === '2' && !room) return refuse('请选择房间')
    if (!params.doorName) return refuse('请输入设备名称')
    state.doors.push(
      newDoor(newId(), devSn, params.doorName, communityId, {
        buildingId: building?.id ?? '',
        roomId: room?.id,
        isBindOwner: 0,
        isCompleted: 0,
      }),
    )
    return ok()
  },

  '/sqBuilding/app/add'({ user, params: { communityId = '', name } }) {
    if (!isInstaller(user, communityId)) return notAllowed()
    if (!name) return refuse('请输入楼栋名称')
    state.buildings.push({ id: newId(), name, communityId })
    return ok()
  },
  '/sqRoom/app/add'({ user, params: { communityId = '', buildingId = '', name } }) {
    if (!isInstaller(user, communityId)) return notAllowed()
    if (!name) return refuse('请输入房间名称')
    addRoom(name, buildingId, communityId)
    return ok()
  },
  '/sqRoom/app/saveBatch'({ user, params: { buildId, startFloor, floorNum, roomNumOfFloor } }) {
    const building = state.buildings.find(({ id }) => id === buildId)
    if (!building || !isInstaller(user, building.communityId)) return notAllowed()
    if (![startFloor, floorNum, roomNumOfFloor].every(isCount)) return refuse('请输入1到99的数字')
    for (let floor = 0; floor < Number(floorNum); floor++)
      for (let room = 1; room <= Number(roomNumOfFloor); room++)
        addRoom(
          `${Number(startFloor) + floor}${String(room).padStart(2, '0')}`,
          building.id,
          building.communityId,
        )
    return ok()
  },

  '/appUser/app/verifyAppUserByPhone'({ params }) {
    const person = state.people.find(({ phone, password }) => password && phone === params.phone)
    return person ? ok({ realName: person.realName }) : refuse('该手机号未注册')
  },
  '/devDevice/app/saveBatchBindOwner'({ user, params: { roomId, roomIds = '', phone } }) {
    const person = state.people.find((one) => one.password && one.phone === phone)
    const rooms = (roomIds || (roomId ?? '')).split(',').flatMap((id) => findRoom(id) ?? [])
    if (!person) return refuse('该手机号未注册')
    if (!rooms.length) return refuse('请选择房间')
    if (rooms.some(({ communityId }) => !isInstaller(user, communityId))) return notAllowed()
    for (const { id, buildingId } of rooms) {
      const membership = membershipIn(person, id)
      if (membership) membership.identityType = owner
      else state.memberships.push(newMembership(newId(), person.id, id, owner))
      const served = state.doors.filter((row) =>
        roomIds ? row.buildingId === buildingId : row.roomId === id,
      )
      for (const device of served) device.isBindOwner = 1
    }
    return ok()
  },
  '/devDevice/app/uploadInstallationCompleteImages': ({ params, ...ask }) =>
    params.lockFrontPanelImage && params.singleReceiptImage
      ? change(() => ({ isCompleted: 1 }))({ params, ...ask })
      : refuse('请上传照片'),
}
