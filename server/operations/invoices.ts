import { hasInvoice, invoiceBook, type Invoice } from '../invoices.ts'
import { monthlyCards } from '../monthlyCards.ts'
import type { Person } from '../people.ts'
import { ok, paged, refuse, type Handler, type Handlers } from '../reply.ts'
import { newId } from '../state.ts'
import { timeText } from '../time.ts'

interface Order {
  id: string
  orderTime: string
  amount?: string
  payFee: string
}

const booking = {
  orderTime: '2026-03-08 18:00:00',
  siteName: '羽毛球场1号',
  amount: '60.00',
  payFee: '60.00',
}
const service = { title: '空调清洗', payFee: '99.00' }
const samples: Record<string, Order[]> = {
  4: [{ ...booking, id: '42' }],
  5: Array.from({ length: 12 }, (_, at) => ({
    ...service,
    id: String(2 + at * 10),
    orderTime: `2026-${String(12 - at).padStart(2, '0')}-01 08:30:00`,
    amount: at % 3 ? '120.10' : '',
  })),
}

/** The orders that a user has paid for, by `orderType`. */
const ordersOf = (user: Person, orderType: string): Order[] =>
  orderType === '2'
    ? monthlyCards.parkCard.records.filter(({ userId, payTime }) => userId === user.id && payTime)
    : user.id === '1001'
      ? (samples[orderType] ?? [])
      : []

const withoutInvoice =
  (type: string): Handler =>
  ({ user, params }) =>
    paged(
      params.communityId === '201' ? ordersOf(user, type).filter(({ id }) => !hasInvoice(type, id)) : [],
      params,
    )

export const bookingsWithoutInvoice = withoutInvoice('4')

// Invoices, and the orders for which users can request one.
export const invoices: Handlers = {
  '/omSiteServiceOrder/app/list': withoutInvoice('5'),

  '/payInvoice/app/apply'({ user, params }) {
    const { orderType = '', amount = '', buyerTaxType = '', buyerName = '', buyerTaxNo = '' } = params
    const { buyerMobile = '', buyerEmail = '', content = '' } = params
    const ids = (params.orderIds ?? '').split(',')
    const wanted = ordersOf(user, orderType).filter(({ id }) => ids.includes(id))
    const total = wanted.reduce((sum, { amount, payFee }) => sum + Number(amount || payFee), 0)
    if (wanted.length !== ids.length || total.toFixed(2) !== amount)
      return refuse('订单或金额有误，请重新选择')
    if (ids.some((id) => hasInvoice(orderType, id))) return refuse('所选订单已申请过发票')
    invoiceBook.invoices.unshift({
      id: newId(),
      userId: user.id,
      buyerTaxType,
      buyerName,
      buyerTaxNo,
      buyerMobile,
      buyerEmail,
      content,
      amount,
      orderIds: ids.map((id) => `${orderType}-${id}`),
      createTime: timeText(new Date()),
      status: 1,
    })
    return ok()
  },
  '/payInvoice/app/list'({ user, params }) {
    const { name = '', status } = params
    const isWanted = (row: Invoice) =>
      row.userId === user.id && row.status === Number(status) && row.buyerName.includes(name)
    return paged(invoiceBook.invoices.filter(isWanted), params)
  },
  '/payInvoice/app/getById'({ user, params }) {
    const found = invoiceBook.invoices.find(({ id, userId }) => id === params.id && userId === user.id)
    return found ? ok(found) : refuse('发票不存在')
  },
}
