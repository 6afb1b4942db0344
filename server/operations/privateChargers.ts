import { forOperators } from '../chargingOperators.ts'
import { privateChargerRecords, reviewIfDue } from '../privateChargers.ts'
import { ok, paged, refuse, type Handlers } from '../reply.ts'
import { timeText } from '../time.ts'

const isOf = (userId: string) => (row: { userId: string }) => row.userId === userId

// Private chargers with their owners' applications and earnings, and charging cards.
export const privateChargers: Handlers = {
  '/chgInfoApplyFor/app/getPageByPhone': ({ user, params }) =>
    paged(privateChargerRecords.applications.filter(isOf(user.id)).map(reviewIfDue), params),
  '/chgInfoApplyFor/app/add'({ user, params }) {
    const { chgInfoName = '', position = '', devSn = '', devName = '', identity = '' } = params
    if (!chgInfoName) return refuse('请填写站点名称')
    if (!/^\d+$/.test(devSn)) return refuse('设备序列号不正确')
    if (privateChargerRecords.applications.some((row) => row.devSn === devSn && row.status !== 2))
      return refuse('该设备已申请')
    const { payee = '', phone = '' } = params
    const state = { status: 0, auditTime: '', createTime: timeText(new Date()) }
    const fields = { chgInfoName, position, devSn, devName, identity, payee, phone }
    privateChargerRecords.applications.unshift({ ...fields, ...state, userId: user.id })
    return ok(undefined, '申请已提交')
  },

  '/ptWithdrawalRecord/app/getListByPage': ({ user, params }) =>
    paged(privateChargerRecords.settlements.filter(isOf(user.id)), params),
  '/ptWithdrawalRecord/app/withdrawal'({ user, params }) {
    const row = privateChargerRecords.settlements
      .filter(isOf(user.id))
      .find(({ withdrawalNumber }) => withdrawalNumber === params.number)
    if (!row || ![0, 3].includes(row.status)) return refuse('该记录不能提现')
    row.status = 1
    return ok(undefined, '提现申请已提交')
  },
  '/ptOrder/app/getListByPage': ({ user, params }) =>
    paged(privateChargerRecords.transfers.filter(isOf(user.id)), params),

  '/chgChargeOrder/app/deviceIncomeList': forOperators(({ params }) =>
    paged(
      privateChargerRecords.incomes.filter(({ communityId }) => communityId === params.communityId),
      params,
    ),
  ),
  '/ptDepositApplyForRecord/app/returnDeposit': forOperators(({ params: { communityId, devSn = '' } }) => {
    const charger = privateChargerRecords.incomes.find(
      (row) => row.devSn === devSn && row.communityId === communityId,
    )
    if (!charger || charger.useKwh <= 1200) return refuse('该桩暂不能退还押金')
    if (privateChargerRecords.deposits.includes(devSn)) return refuse('押金退还申请已提交，请勿重复申请')
    privateChargerRecords.deposits.push(devSn)
    return ok(undefined, '押金退还申请已提交')
  }),

  '/payCard/app/list': ({ user, params }) =>
    paged(
      privateChargerRecords.cards
        .filter(isOf(user.id))
        .sort((one, other) => Number(other.id) - Number(one.id)),
      params,
    ),
  '/payCard/app/bind'({ user, params: { cardNo = '' } }) {
    if (privateChargerRecords.cards.some((card) => card.cardNo === cardNo)) return refuse('该卡号已被绑定')
    const id = String(Math.max(7600, ...privateChargerRecords.cards.map((card) => Number(card.id))) + 1)
    privateChargerRecords.cards.push({ id, userId: user.id, cardNo, bindTime: timeText(new Date()) })
    return ok(undefined, '绑定成功')
  },
  '/payCard/app/unBind'({ user, params }) {
    const at = privateChargerRecords.cards.findIndex(
      (card) => card.id === params.id && card.userId === user.id,
    )
    if (at < 0) return refuse('卡号不存在')
    privateChargerRecords.cards.splice(at, 1)
    return ok(undefined, '解绑成功')
  },
}
