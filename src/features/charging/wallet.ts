// The wallet that pays for charging. Users can top it up and ask for a refund.
import { $getWalletTypeObj } from '@/common/codeTables'
import { request, listOf, load } from '@/request'

/** Amounts in yuan, shown exactly as the server sends them. */
export interface Wallet {
  total?: number | string
  usable?: number | string
  /** A bonus, which is never refunded. */
  give?: number | string
  /** The amount that is being refunded. */
  frozen?: number | string
}

// Users who have never topped up may not have a wallet yet.
const empty: Wallet = { total: '0.00', usable: '0.00', give: '0.00', frozen: '0.00' }

export async function fetchWallet() {
  const answer = await load<Wallet | null>('/payWallet/app/getOne')
  return { ...answer, data: answer.data ?? empty }
}

export interface WalletEntry {
  remark?: string
  /** 1 top-up, 2 payment, 3 withdrawal, 4 refund. */
  type?: number
  amount?: number | string
  createTime?: string
  balance?: number | string
}

export const entryType = ({ type }: WalletEntry) => $getWalletTypeObj()[Number(type)]

export const fetchEntries = (currPage: number) =>
  load<{ list: WalletEntry[]; totalCount?: number }>('/payWalletDetail/app/list', { currPage, pageSize: 10 })

export interface TopUp {
  orderNo?: string
  /** Same values as `ChargeOrder.status`. */
  status?: number
  amount?: number | string
  payType?: number
  orderTime?: string
}

export const fetchTopUps = (communityId: string, currPage: number) =>
  load<{ list: TopUp[]; totalCount?: number }>(
    '/payRechargeOrder/app/list',
    { communityId, currPage, pageSize: 10 },
    { method: 'POST' },
  )

export interface Refund {
  createTime?: string
  /** The account that the money goes to. */
  username?: string
}

/** Refunds that are still being processed. */
export const fetchPendingRefunds = () => listOf(load<Refund[]>('/payRefundRecord/app/getRefundingRecord'))

/** Requests a refund of everything that can be refunded. */
export const rechargeRefund = () => request('/payWallet/web/rechargeRefund')
