import { takeOrder } from '../orders.ts'
import { ok, paged, refuse, type Handlers } from '../reply.ts'
import { createStore, newId } from '../state.ts'
import { timeText } from '../time.ts'

/** `timeType` is the duration in months. */
const packages = [
  { id: '7601', name: '月度', fee: '6.00', timeType: 1, type: 0 },
  { id: '7602', name: '季度', fee: '15.00', timeType: 3, type: 0 },
  { id: '7603', name: '年度', fee: '48.00', timeType: 12, type: 0 },
]

interface Purchase {
  userId: string
  orderId: string
  type: number
  name: string
  paymentAmount: string
  appMemberTakeEffectTime: string
  appMemberBecomeDueTime: string
  payTime: string
}

const store = createStore(() => ({
  purchases: [
    {
      userId: '1001',
      orderId: '2025060188001',
      type: 0,
      name: '月度',
      paymentAmount: '6.00',
      appMemberTakeEffectTime: '2025-06-01 09:00:00',
      appMemberBecomeDueTime: '2025-07-01 09:00:00',
      payTime: '2025-06-01 09:00:00',
    },
  ] as Purchase[],
}))

const purchasesOf = (userId: string) => store.purchases.filter((row) => row.userId === userId)

const memberUntil = (userId: string) => purchasesOf(userId)[0]?.appMemberBecomeDueTime ?? ''
export const hasPaidMembership = (userId: string) => memberUntil(userId) > timeText(new Date())

/** A new purchase starts when the current membership ends. */
function term(userId: string, months: number) {
  const from = new Date(Math.max(Date.now(), Date.parse(memberUntil(userId)) || 0))
  const until = new Date(from)
  until.setMonth(until.getMonth() + months)
  return { appMemberTakeEffectTime: timeText(from), appMemberBecomeDueTime: timeText(until) }
}

// The paid membership, which hides advertisements.
export const paidMembership: Handlers = {
  '/appMemberPackage/app/geAppMemberPackage': () => ok(packages),
  '/appMemberPackage/app/initializationValidityPeriod': ({ user, params }) =>
    ok(term(user.id, Number(params.type)).appMemberBecomeDueTime.slice(0, 10)),
  '/appMember/web/getByPhone'({ user }) {
    return ok({
      status: hasPaidMembership(user.id) ? 1 : 0,
      periodOfValidity: memberUntil(user.id).slice(0, 10),
    })
  },
  '/appMemberPayRecord/app/getListByPage': ({ user, params }) => paged(purchasesOf(user.id), params),
  '/appMemberPayRecord/app/pay'({ user, params }) {
    const chosen = packages.find(
      ({ name, timeType }) => name === params.chargeName && timeType === Number(params.timeType),
    )
    if (!chosen || chosen.fee !== params.paymentAmount) return refuse('套餐不存在或价格已变动')
    const onPaid = () =>
      store.purchases.unshift({
        userId: user.id,
        orderId: newId(),
        type: chosen.type,
        name: chosen.name,
        paymentAmount: chosen.fee,
        ...term(user.id, chosen.timeType),
        payTime: timeText(new Date()),
      })
    return ok({ payParam: takeOrder(params.payPlat, onPaid) })
  },
}
