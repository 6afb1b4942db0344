import { newId } from '../households.ts'
import { timeText } from '../openings.ts'
import { takeOrder } from '../orders.ts'
import { ok, paged, refuse, type Handlers } from '../reply.ts'
import { keep } from '../state.ts'

/** `timeType` is the duration in months. */
const packages = [
  { id: '7601', name: '月度', fee: '6.00', timeType: 1, type: 0 },
  { id: '7602', name: '季度', fee: '15.00', timeType: 3, type: 0 },
  { id: '7603', name: '年度', fee: '48.00', timeType: 12, type: 0 },
]

interface Bought {
  userId: string
  orderId: string
  type: number
  name: string
  paymentAmount: string
  appMemberTakeEffectTime: string
  appMemberBecomeDueTime: string
  payTime: string
}

const kept = keep(() => ({
  bought: [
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
  ] as Bought[],
}))

const boughtBy = (userId: string) => kept.bought.filter((row) => row.userId === userId)

const memberUntil = (userId: string) => boughtBy(userId)[0]?.appMemberBecomeDueTime ?? ''
export const isMember = (userId: string) => memberUntil(userId) > timeText(new Date())

/** A new purchase starts when the current membership ends. */
function term(userId: string, months: number) {
  const from = new Date(Math.max(Date.now(), Date.parse(memberUntil(userId)) || 0))
  const until = new Date(from)
  until.setMonth(until.getMonth() + months)
  return { appMemberTakeEffectTime: timeText(from), appMemberBecomeDueTime: timeText(until) }
}

// The paid membership, which hides advertisements.
export const membership: Handlers = {
  '/appMemberPackage/app/geAppMemberPackage': () => ok(packages),
  '/appMemberPackage/app/initializationValidityPeriod': ({ user, params }) =>
    ok(term(user.id, Number(params.type)).appMemberBecomeDueTime.slice(0, 10)),
  '/appMember/web/getByPhone'({ user }) {
    return ok({ status: isMember(user.id) ? 1 : 0, periodOfValidity: memberUntil(user.id).slice(0, 10) })
  },
  '/appMemberPayRecord/app/getListByPage': ({ user, params }) => paged(boughtBy(user.id), params),
  '/appMemberPayRecord/app/pay'({ user, params }) {
    const bought = packages.find(
      ({ name, timeType }) => name === params.chargeName && timeType === Number(params.timeType),
    )
    if (!bought || bought.fee !== params.paymentAmount) return refuse('套餐不存在或价格已变动')
    const paid = () =>
      kept.bought.unshift({
        userId: user.id,
        orderId: newId(),
        type: bought.type,
        name: bought.name,
        paymentAmount: bought.fee,
        ...term(user.id, bought.timeType),
        payTime: timeText(new Date()),
      })
    return ok({ payParam: takeOrder(params.payPlat, paid) })
  },
}
