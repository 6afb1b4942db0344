import { unpaidBills, unpaidLines, ordersOf, payLines, hasBillAccess } from '../bills.ts'
import { roomsOf } from '../households.ts'
import { ok, paged, refuse, type Ask, type Handler, type Handlers } from '../reply.ts'

const list = (text = '') => text.split(',').filter(Boolean)

const details: Handler = ({ user, params: { roomId, billDate, ruleId } }) =>
  hasBillAccess(user, roomId)
    ? ok(
        unpaidLines(
          (line) =>
            line.roomId === roomId && (billDate ? line.billDate === billDate : line.ruleId === ruleId),
        ),
      )
    : refuse('没有权限')

function payBills({ user, params }: Ask, ids: string[]) {
  const payParam = payLines(user, ids, params.payPlat)
  return payParam ? ok({ payParam }) : refuse('账单不存在或已缴')
}

/** A list for staff with a permission, filtered by month, building and room. */
const narrowed =
  (
    right: string,
    rows: (communityId: string) => { billDate?: string; buildingId: string; roomId: string }[],
  ): Handler =>
  ({ user, params }) => {
    const { communityId = '', year, mouth, buildingId, roomId } = params
    if (!user.staffOf.includes(communityId) || !user.permList.includes(right)) return refuse('没有权限')
    return paged(
      rows(communityId).filter(
        (row) =>
          (!year || row.billDate?.startsWith(year)) &&
          (!mouth || row.billDate?.slice(5, 7) === mouth) &&
          (!buildingId || row.buildingId === buildingId) &&
          (!roomId || row.roomId === roomId),
      ),
      params,
    )
  }

// Bills of rooms.
export const payments: Handlers = {
  '/wyLivingPaymentRecord/app/list'({ user, params }) {
    const ids = params.roomId
      ? [params.roomId]
      : roomsOf(user)
          .filter(({ communityId }) => communityId === params.communityId)
          .map(({ id }) => id)
    if (!ids.every((id) => hasBillAccess(user, id))) return refuse('没有权限')
    return paged(
      unpaidBills(({ roomId }) => ids.includes(roomId)),
      params,
    )
  },
  '/wyLivingPaymentRecord/app/getDetailByBillDateAndRoomId': details,
  '/wyLivingPaymentRecord/app/getDetailByRuleIdAndRoomId': details,
  '/wyLivingPaymentRecord/app/getById'({ user, params }) {
    const owed = unpaidBills(({ roomId }) => hasBillAccess(user, roomId)).find(({ id }) => id === params.id)
    const [paid] = ordersOf(({ billId, roomId }) => billId === params.id && hasBillAccess(user, roomId))
    const bill = owed ?? paid
    return bill ? ok(bill) : refuse('账单不存在')
  },
  '/wyLivingPaymentRecord/app/payByOrderIds': (request) => payBills(request, list(request.params.orderIds)),
  '/wyLivingPaymentRecord/app/payByOrderId'(request) {
    const bill = unpaidBills(() => true).find(({ orderId }) => orderId === request.params.orderId)
    return payBills(request, list(bill?.detailIds))
  },
  // The link on a printed bill contains the room and the month.
  '/wyLivingPaymentRecord/app/getDetailIds': ({ params: { roomId, month } }) =>
    ok(unpaidLines((line) => line.roomId === roomId && line.billDate === month).map(({ id }) => id)),
  '/wyLivingPaymentRecord/app/getPageListByIds'({ user, params }) {
    const ids = list(params.ids)
    const found = unpaidBills(({ roomId }) => roomId === params.roomId && hasBillAccess(user, roomId))
    return paged(
      found.filter(({ detailIds }) => list(detailIds).some((id) => ids.includes(id))),
      params,
    )
  },
  '/wyLivingPaymentRecord/app/listByWy': narrowed('pay:wyLivingPaymentRecord', (community) =>
    unpaidBills(() => true).filter(({ communityId }) => communityId === community),
  ),

  '/wyLivingPaymentOrder/app/list'({ user, params: { communityId, roomId, ...page } }) {
    const isOwn = (id: string) => (roomId ? id === roomId : roomsOf(user).some((room) => room.id === id))
    if (roomId && !hasBillAccess(user, roomId)) return refuse('没有权限')
    return paged(
      ordersOf((order) => isOwn(order.roomId) && (!communityId || order.communityId === communityId)),
      page,
    )
  },
  '/wyLivingPaymentOrder/app/getById'({ user, params }) {
    const [order] = ordersOf(({ id, roomId }) => id === params.id && hasBillAccess(user, roomId))
    return order ? ok(order) : refuse('账单不存在')
  },
  '/wyLivingPaymentOrder/app/listByWy': narrowed('pay:wyLivingPaymentOrder:list', (community) =>
    ordersOf(({ communityId }) => communityId === community),
  ),
}
