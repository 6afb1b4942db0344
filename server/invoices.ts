// The invoices that users have requested.
import { createStore } from './state.ts'

export interface Invoice {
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

export const invoiceBook = createStore(() => ({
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

/** Whether the order has an invoice or is waiting for one. */
export const hasInvoice = (orderType: string, id: string) =>
  invoiceBook.invoices.some(({ status, orderIds }) => status !== 3 && orderIds.includes(`${orderType}-${id}`))
