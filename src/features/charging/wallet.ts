// The money that pays for charging: topped up here, and paid back on request.
import { $getWalletTypeObj } from '@/common/codeTables'
import { ask, listOf } from '@/request'

/** All in yuan, shown as the server sends it. */
export interface Wallet {
  total?: number | string
  usable?: number | string
  /** Given for free: it is never paid back. */
  give?: number | string
  /** Being paid back. */
  frozen?: number | string
}

/** Who has never topped up may not have one yet. */
const empty: Wallet = { total: '0.00', usable: '0.00', give: '0.00', frozen: '0.00' }

export async function fetchWallet() {
  const answer = await ask<Wallet | null>('/payWallet/app/getOne', {}, { isShowLoading: false })
  return { ...answer, data: answer.data ?? empty }
}

export interface WalletEntry {
  remark?: string
  /** 1 topped up, 2 paid, 3 withdrawn, 4 paid back. */
  type?: number
  amount?: number | string
  createTime?: string
  balance?: number | string
}

export const entryType = ({ type }: WalletEntry) => $getWalletTypeObj()[Number(type)]

export const fetchEntries = (currPage: number) =>
  ask<{ list: WalletEntry[]; totalCount?: number }>(
    '/payWalletDetail/app/list',
    { currPage, pageSize: 10 },
    { isShowLoading: false },
  )

export interface TopUp {
  orderNo?: string
  /** As an order's. */
  status?: number
  amount?: number | string
  payType?: number
  orderTime?: string
}

export const fetchTopUps = (communityId: string, currPage: number) =>
  ask<{ list: TopUp[]; totalCount?: number }>(
    '/payRechargeOrder/app/list',
    { communityId, currPage, pageSize: 10 },
    { method: 'POST', isShowLoading: false },
  )

export interface Refund {
  createTime?: string
  /** The account that the money goes to. */
  username?: string
}

/** Those under way. */
export const fetchRefunds = () =>
  listOf(ask<Refund[]>('/payRefundRecord/app/getRefundingRecord', {}, { isShowLoading: false }))

/** Asks for everything back that can be. */
export const rechargeRefund = () => ask('/payWallet/web/rechargeRefund')
