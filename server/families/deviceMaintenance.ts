import { devices } from '../devices.ts'
import type { Person } from '../people.ts'
import { ok, refuse, type Handlers } from '../reply.ts'

const mayMaintain = ({ installEmpType, staffOf }: Person, communityId?: string) =>
  installEmpType !== -1 && staffOf.includes(communityId ?? '')

/** A device of a community whose devices this person looks after. */
const ownDevice = (user: Person, deviceId?: string) =>
  devices.rows.find((row) => row.deviceId === deviceId && mayMaintain(user, row.communityId))

const noSuchDevice = () => refuse('设备不存在')

// Door devices, for those who install and look after them.
export const deviceMaintenance: Handlers = {
  '/sqDoor/app/getAppDevAuthorizeList': ({ user, params: { communityId } }) =>
    ok(devices.rows.filter((row) => row.communityId === communityId && mayMaintain(user, communityId))),

  '/devDevice/app/getById': ({ user, params }) => {
    const device = ownDevice(user, params.id)
    return device ? ok(device) : noSuchDevice()
  },
  '/devDevice/app/uploadConfigureParam'({ user, params: { id, ...params } }) {
    const device = ownDevice(user, id)
    if (!device) return noSuchDevice()
    for (const [name, value] of Object.entries(params).filter(([name]) => name in device))
      Object.assign(device, { [name]: name === 'accVirtualCard' ? value : Number(value) })
    return ok()
  },
}
