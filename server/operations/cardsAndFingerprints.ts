import { lockOf, mayManage, memberRows, membershipIn } from '../households.ts'
import { ok, refuse, type Handlers } from '../reply.ts'
import { createStore, newId, state } from '../state.ts'

const notYours = () => refuse('您没有该房间的操作权限')

const readers = createStore(() => ({
  /** How often the app has asked for a new card, by the reader's serial number. */
  polls: {} as Record<string, number>,
  cards: 0,
}))

// Cards and fingerprints, as the server stores them.
export const cardsAndFingerprints: Handlers = {
  '/devDevice/app/getByRoomId': ({ user, params }) =>
    ok(membershipIn(user, params.roomId) ? (lockOf(params.roomId!) ?? null) : null),

  '/persCard/app/checkEmpIsMadeCard': ({ params }) =>
    state.memberships.some(({ cardNos }) => cardNos.includes(params.cardNo!))
      ? refuse('该卡号已被使用')
      : ok(),
  '/persCard/app/add'({ user, params: { empId = '', roomId = '', cardNo = '' } }) {
    const membership = membershipIn({ id: empId }, roomId)
    if (!membership || !mayManage(user, roomId)) return notYours()
    if (state.memberships.some(({ cardNos }) => cardNos.includes(cardNo))) return refuse('该卡号已被使用')
    membership.cardNos.push(cardNo)
    return ok()
  },
  '/persCard/app/blDeleteByCardNo'({ user, params: { cardNo = '' } }) {
    const membership = state.memberships.find(({ cardNos }) => cardNos.includes(cardNo))
    if (!membership || !mayManage(user, membership.roomId)) return refuse('该卡不存在')
    membership.cardNos = membership.cardNos.filter((number) => number !== cardNo)
    return ok()
  },
  '/persEmpHousehold/app/getSyncCardDataList'({ user, params: { roomId = '' } }) {
    if (!membershipIn(user, roomId)) return notYours()
    const rows = memberRows(roomId).flatMap(({ cardNos }) => cardNos.split(',').filter(Boolean))
    return ok(rows.map((cardNo) => ({ cardNo, cardType: 1 })))
  },

  // To add a card, the user holds it to one of the community's readers. The app polls for its number.
  '/persCard/app/enterOpenCardMode'({ params: { devSn = '' } }) {
    const reader = state.doors.find((door) => door.devSn === devSn && door.isSupportNetwork)
    if (!reader?.connectionStatus) return refuse('设备不在线')
    readers.polls[devSn] = 0
    return ok()
  },
  '/persCard/app/getOpenCardObject'({ params: { devSn = '' } }) {
    const polls = readers.polls[devSn]
    if (polls === undefined) return ok(null)
    readers.polls[devSn] = polls + 1
    if (polls < 2) return ok(null)
    delete readers.polls[devSn]
    return ok({ eventType: 47, cardNo: `"00${55667700 + ++readers.cards}"`, type: 1 })
  },

  '/persBioFingerprint/app/preRegistration'({ user, params: { empId = '', roomId = '' } }) {
    if (!membershipIn({ id: empId }, roomId) || !mayManage(user, roomId)) return notYours()
    const id = newId()
    fingers.awaited[id] = { empId, roomId }
    return ok({ id })
  },
  '/persBioFingerprint/app/register'({ params: { id = '' } }) {
    const awaited = fingers.awaited[id]
    const membership = awaited && membershipIn({ id: awaited.empId }, awaited.roomId)
    if (!membership) return refuse('指纹登记已失效，请重新录入')
    delete fingers.awaited[id]
    membership.fingerprints.push({ id, fanxuFingerId: newId() })
    return ok()
  },
  '/persBioFingerprint/app/blDeleteById'({ user, params: { id } }) {
    const membership = state.memberships.find((row) => row.fingerprints.some((finger) => finger.id === id))
    if (!membership || !mayManage(user, membership.roomId)) return refuse('该指纹不存在')
    membership.fingerprints = membership.fingerprints.filter((finger) => finger.id !== id)
    return ok()
  },
  '/persEmpHousehold/app/getSyncFingerprintDataList'({ user, params: { roomId = '' } }) {
    if (!membershipIn(user, roomId)) return notYours()
    return ok(
      memberRows(roomId).flatMap(({ empId, persBioFingerprintList }) =>
        persBioFingerprintList.map((finger) => ({ ...finger, identity: { empId, roomId } })),
      ),
    )
  },
}

const fingers = createStore(() => ({ awaited: {} as Record<string, { empId: string; roomId: string }> }))
