import { membershipIn, roomRow, findRoom } from '../households.ts'
import { takeOrder } from '../orders.ts'
import { ok, paged, refuse, type Handlers } from '../reply.ts'
import { createStore, newId } from '../state.ts'

const store = createStore(() => ({
  /** In yuan, by room. */
  balances: { '501': 120.5 } as Record<string, number>,
  bound: [{ id: '7901', roomId: '501', ruleId: '7801' }],
}))

const rules = [
  { id: '7801', name: '物业费自动抵扣' },
  { id: '7802', name: '水电费自动抵扣' },
  { id: '7803', name: '', label: '停车费自动抵扣' },
]
const nameOf = (id: string) => rules.find((rule) => rule.id === id)!

// Money that rooms have paid in advance, and the rules for using it.
export const preDeposits: Handlers = {
  '/WyLivingPaymentPreDeposit/app/getPreDeposit': ({ user, params: { roomId = '' } }) =>
    membershipIn(user, roomId)
      ? ok({ roomId, depositFee: (store.balances[roomId] ?? 0).toFixed(2) })
      : refuse('没有权限'),
  '/WyLivingPaymentPreDeposit/app/recharge'({ user, params: { roomId = '', fee, payPlat } }) {
    const amount = Number(fee)
    if (!membershipIn(user, roomId) || !(amount > 0)) return refuse('充值金额或房间有误')
    const onPaid = () => (store.balances[roomId] = (store.balances[roomId] ?? 0) + amount)
    return ok({ payParam: takeOrder(payPlat, onPaid) })
  },

  '/wyLivingPaymentPreDepositRuleRoomRel/app/getList'({ user, params }) {
    if (!membershipIn(user, params.roomId)) return refuse('没有权限')
    const rows = store.bound.filter(({ roomId }) => roomId === params.roomId)
    return paged(
      rows.map((row) => {
        const { name, label } = nameOf(row.ruleId)
        return { ...row, ruleName: name || label, roomName: roomRow(findRoom(row.roomId)!).name }
      }),
      params,
    )
  },
  '/wyLivingPaymentPreDepositRuleRoomRel/app/getRuleList': ({ params }) =>
    ok(
      rules.filter(
        ({ id }) => !store.bound.some(({ roomId, ruleId }) => roomId === params.roomId && ruleId === id),
      ),
    ),
  '/wyLivingPaymentPreDepositRuleRoomRel/app/bindRule'({ user, params: { roomId = '', ruleId = '' } }) {
    if (!membershipIn(user, roomId)) return refuse('没有权限')
    store.bound.push({ id: newId(), roomId, ruleId })
    return ok()
  },
  '/wyLivingPaymentPreDepositRuleRoomRel/app/unbindRule'({ user, params }) {
    if (!membershipIn(user, params.roomId)) return refuse('没有权限')
    store.bound = store.bound.filter(({ id }) => id !== params.id)
    return ok()
  },
}
