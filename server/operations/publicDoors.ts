import { decrypt } from '../encryption.ts'
import { communityIdsOf, findDoor } from '../households.ts'
import { ok, refuse, type Ask, type Handlers } from '../reply.ts'
import { state } from '../state.ts'
import { passDoor } from '../visits.ts'
import { openOwnDoor } from './doors.ts'

const notActivated = 10400

/** The courier companies that confirm the sample courier's phone number. */
const employers = ['0201', '0301']

function userTypeAt({ user }: Ask, communityId: string) {
  if (user?.staffOf.includes(communityId)) return '0102'
  return user && communityIdsOf(user).includes(communityId) ? '0101' : '0000'
}

function openPublicDoor({ params }: Ask) {
  const code = state.doorCodes.find(({ devSn }) => devSn === params.devSn)
  if (!code || !findDoor(code.devSn)) return refuse('该门没有公共门码')
  return code.refusal ?? ok()
}

// Public doors. Anybody can open them with the QR code on the door, without an account.
export const publicDoors: Handlers = {
  '/devDevice/app/getDataByVirtualSn': {
    open(ask) {
      const code = state.doorCodes.find(({ virtualSn }) => virtualSn === ask.params.virtualSn)
      if (!code) return refuse('门码无效，请扫描门上的二维码')
      if (code.isExpired) return refuse('该门码已过期，请联系物业更换')
      const door = findDoor(code.devSn)
      if (!door) return refuse('该门码尚未激活', notActivated)
      const userType = userTypeAt(ask, door.communityId)
      const { supportIdentityCode, isSupportVis } = code
      return ok({
        ...door,
        virtualSn: code.virtualSn,
        communityName: state.communities.find(({ id }) => id === door.communityId)?.name,
        userType,
        isCanUnbind: userType === '0102' ? 1 : 0,
        supportIdentityCode,
        isSupportVis,
      })
    },
  },

  '/visEmpVisitor/app/deliveryRiderIdentity': {
    open: ({ params }) => ok({ ret: employers.includes(params.userType!) ? 1 : 0 }),
  },

  '/sqDoor/app/openDoor': {
    open(ask) {
      if (ask.params.source === 'pyx') return openPublicDoor(ask)
      return ask.user ? openOwnDoor(ask) : refuse('登录已过期，请重新登录', 1028)
    },
  },

  '/devDevice/app/bindingOrUnbindByPyx': {
    open({ user, params }) {
      if (!user?.staffOf.length) return refuse('仅物业人员可操作')
      const code = state.doorCodes.find(({ virtualSn }) => virtualSn === params.virtualSn)
      if (!code || !findDoor(params.devSn)) return refuse('设备不存在')
      code.devSn = params.operate === 'add' ? params.devSn! : ''
      return ok()
    },
  },

  // Visitors with an invitation open the door with their phone number.
  '/sqDoor/h5/scanCodeOpenDoor': {
    open({ params }) {
      const door = findDoor(decrypt(params.encryptDevSn))
      const refusal = door ? passDoor(params.phone!, door) : '二维码无效'
      return refusal ? refuse(refusal) : ok(undefined, '开门成功')
    },
  },
}
