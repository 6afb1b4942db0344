// Money that the platform has collected for a provider of chargers, and pays out.
import type { Rows } from '@/components'
import type { Tag } from '@/components/RecordCard.vue'
import { request, load } from '@/request'

export interface Settlement {
  withdrawalNumber: string
  settlementInterval?: string
  name?: string
  bankName?: string
  /** The account that the money goes to. */
  idCard?: string
  fee?: string | number
  status?: number
  /** 0 for a bank card, otherwise Alipay. */
  payWay?: number | string | null
  paymentTime?: string
  memo?: string
}

export const settlementState = ({ status }: Settlement): Tag => {
  if (Number(status) === 1) return { text: '提现中', colour: 'orange' }
  if (Number(status) === 2) return { text: '已到账', colour: 'green' }
  return { text: '提现失败', colour: 'red' }
}
export const canWithdraw = ({ status }: Settlement) => ['0', '3'].includes(String(status))
/** Empty if the record has no `payWay`. */
export const payWayOf = ({ payWay }: Settlement) =>
  String(payWay ?? '') && (Number(payWay) === 0 ? '银行卡' : '支付宝')

export const fetchSettlements = () =>
  load<Rows<Settlement>>('/ptWithdrawalRecord/app/getListByPage', { pageSize: 50 })
export const withdraw = ({ withdrawalNumber }: Settlement) =>
  request('/ptWithdrawalRecord/app/withdrawal', { number: withdrawalNumber })

export interface Transfer {
  date?: string
  communityName?: string
  settlementAmount?: string | number
  /** Revenue from the service fee. */
  totalRevenue?: string | number
  platformFee?: string | number
  wxCommission?: string | number
  status?: number
  typeValue?: string
  useKwh?: string | number
  /** What was paid for: 1 parking, 2 property bills, otherwise charging. */
  serverType?: number | string
  /** For charging: 0 the service fee, otherwise the electricity. */
  chgType?: number | string
  formula?: string
}

export const transferState = ({ status }: Transfer): Tag => {
  if (String(status) === '0') return { text: '已划账', colour: 'green' }
  if (Number(status) === 1) return { text: '提现中', colour: 'orange' }
  return { text: '提现成功', colour: 'green' }
}

/** Empty if the record has no `serverType`. */
export function paidFor({ serverType, chgType }: Transfer) {
  const type = Number(serverType)
  if (!type) return ''
  if (type === 1) return '停车'
  if (type === 2) return '物业缴费'
  return `充电${String(chgType) === '0' ? '(服务费)' : '(电费)'}`
}

export const fetchTransfers = () => load<Rows<Transfer>>('/ptOrder/app/getListByPage', { pageSize: 50 })

/** Whether to show an amount. Pages leave out those that are zero or missing. */
export const isNonZero = (value?: string | number | null) => Number(value) !== 0 && String(value ?? '') !== ''
