import { newId } from '../households.ts'
import { timeText } from '../openings.ts'
import { ok, paged, refuse, type Handler, type Handlers } from '../reply.ts'
import { keep } from '../state.ts'

interface Invoice {
  id: string
  userId: string
  buyerName: string
  buyerTaxType: string
  buyerTaxNo: string
  buyerMobile: string
  buyerEmail: string
  content: string
  amount: string
  createTime: string
  /** 1 being issued, 2 issued, 3 failed. */
  status: number
  orderIds: string[]
  obtainSerial?: string
  invoiceCode?: string
  invoiceTime?: string
  failMessage?: string
  invoiceUrl?: string
}

const invoice: Invoice = {
  id: '7501',
  userId: '1001',
  buyerName: '深圳市枫叶设计有限公司',
  buyerTaxType: '1',
  buyerTaxNo: '91440300MA5EXAMPLE',
  buyerMobile: '13800000001',
  buyerEmail: 'xiaoyu@hestrel.example',
  content: '月卡费用',
  amount: '300.00',
  createTime: '2026-02-11 10:20:00',
  status: 2,
  orderIds: [],
  obtainSerial: '26021100017501',
  invoiceCode: '044002600111',
  invoiceTime: '2026-02-11 10:25:00',
  invoiceUrl: '/app/sample/invoice.png?title=电子发票',
}

const kept = keep(() => ({
  invoices: [
    invoice,
    {
      ...invoice,
      id: '7502',
      buyerTaxType: '2',
      buyerName: '陈晓雨',
      buyerTaxNo: '',
      amount: '50.00',
      status: 3,
      failMessage: '抬头与税号不符',
      invoiceUrl: undefined,
    },
  ] as Invoice[],
}))

/** Paid orders by the type that an invoice is for; each invoice takes one type. */
const orders: Record<string, Record<string, string>[]> = {
  2: Array.from({ length: 12 }, (_, at) => ({
    id: String(2 + at * 10),
    orderTime: `2026-${String(12 - at).padStart(2, '0')}-01 08:30:00`,
    carNo: '粤B12345',
    amount: at % 3 ? '300.00' : '',
    payFee: '280.10',
  })),
  4: [
    { id: '42', orderTime: '2026-03-08 18:00:00', siteName: '羽毛球场1号', amount: '60.00', payFee: '60.00' },
  ],
  5: [{ id: '52', orderTime: '2026-02-20 11:00:00', title: '空调清洗', amount: '120.00', payFee: '99.00' }],
}

const withoutInvoice =
  (type: string): Handler =>
  ({ user, params }) => {
    if (user.id !== '1001' || params.communityId !== '201') return paged([], params)
    const taken = kept.invoices.flatMap(({ status, orderIds }) => (status === 3 ? [] : orderIds))
    return paged(
      orders[type]!.filter(({ id }) => !taken.includes(`${type}-${id}`)),
      params,
    )
  }

// Invoices, and the orders that can have one.
export const invoices: Handlers = {
  '/parkCardOrder/app/list': withoutInvoice('2'),
  '/omSiteApptOrder/app/list': withoutInvoice('4'),
  '/omSiteServiceOrder/app/list': withoutInvoice('5'),

  '/payInvoice/app/apply'({ user, params }) {
    const { orderType = '', amount = '', buyerTaxType = '', buyerName = '', buyerTaxNo = '' } = params
    const { buyerMobile = '', buyerEmail = '', content = '' } = params
    const ids = (params.orderIds ?? '').split(',')
    const wanted = (orders[orderType] ?? []).filter(({ id }) => ids.includes(id!))
    const total = wanted.reduce((sum, { amount, payFee }) => sum + Number(amount || payFee), 0)
    if (wanted.length !== ids.length || total.toFixed(2) !== amount)
      return refuse('订单或金额有误，请重新选择')
    const orderIds = ids.map((id) => `${orderType}-${id}`)
    if (kept.invoices.some((row) => row.status !== 3 && row.orderIds.some((id) => orderIds.includes(id))))
      return refuse('所选订单已申请过发票')
    kept.invoices.unshift({
      id: newId(),
      userId: user.id,
      buyerTaxType,
      buyerName,
      buyerTaxNo,
      buyerMobile,
      buyerEmail,
      content,
      amount,
      orderIds,
      createTime: timeText(new Date()),
      status: 1,
    })
    return ok()
  },
  '/payInvoice/app/list'({ user, params }) {
    const { name = '', status } = params
    const isWanted = (row: Invoice) =>
      row.userId === user.id && row.status === Number(status) && row.buyerName.includes(name)
    return paged(kept.invoices.filter(isWanted), params)
  },
  '/payInvoice/app/getById'({ user, params }) {
    const found = kept.invoices.find(({ id, userId }) => id === params.id && userId === user.id)
    return found ? ok(found) : refuse('发票不存在')
  },
}
