// Invoices, and the paid orders that can have one.
import type { CodeTable } from '@/common/codeTables'
import type { Rows } from '@/components'
import { $isEmpty } from '@/common/format'
import { $t } from '@/locale'
import { currentCommunity } from '@/records'
import { request, load } from '@/request'

export const orderTypeObj: CodeTable = {
  1: $t('payment.parking-fees', '停车费用'),
  2: '月卡费用',
  3: '生活缴费',
  4: '场地预约费',
  5: '商品服务订单',
}
export const buyerTaxTypeObj: CodeTable = { 1: '企业', 2: '个人/事业单位' }
export const invoiceStatusObj: CodeTable = { 1: '开票中', 2: '已开票', 3: '开票失败' }

export interface InvoiceableOrder {
  id: string | number
  orderTime: string
  amount?: string | number
  payFee?: string | number
  /** Each kind of order has one of these three fields, which names the thing that was paid for. */
  carNo?: string
  siteName?: string
  title?: string
}

export const amountOf = ({ amount, payFee }: InvoiceableOrder) =>
  $isEmpty(amount) || amount === 0 ? (payFee ?? '') : amount!

const lists: Record<string, string> = {
  2: '/parkCardOrder/app/list',
  4: '/omSiteApptOrder/app/list',
  5: '/omSiteServiceOrder/app/list',
}

/** Loads the orders that have no invoice yet. */
export const fetchInvoiceable = (orderType: string, currPage: number) =>
  load<Rows<InvoiceableOrder>>(lists[orderType]!, {
    communityId: currentCommunity()?.id ?? '',
    currPage,
    pageSize: 10,
    isInvoice: '0',
  })

export interface InvoiceRequest {
  orderType: string
  /** Joined by ",". */
  orderIds: string
  buyerTaxType: string
  buyerName: string
  buyerTaxNo: string
  content: string
  amount: string
  buyerEmail: string
  buyerMobile: string
}

export const requestInvoice = (invoice: InvoiceRequest) =>
  request(
    '/payInvoice/app/apply',
    { accessCommunityId: currentCommunity()?.id ?? '', ...invoice },
    { isShowLoading: false },
  )

export interface Invoice extends Partial<InvoiceRequest> {
  id: string
  createTime?: string
  status?: number
  obtainSerial?: string
  invoiceCode?: string
  invoiceTime?: string
  failMessage?: string
  invoiceUrl?: string
  invoicePpUrl?: string
}

export const fetchInvoices = (status: string, name: string, currPage: number) =>
  load<Rows<Invoice>>('/payInvoice/app/list', { status, name, currPage, pageSize: 10 })
export const fetchInvoice = (id: string) => load<Invoice>('/payInvoice/app/getById', { id })

export const buyerTypeOf = ({ buyerTaxType = '' }: Invoice) =>
  buyerTaxTypeObj[buyerTaxType] ?? $t('carNoTypeList_0', '未知')
