// Payments of bills, as their history keeps them.
import type { Rows } from '@/components'
import { $t } from '@/locale'
import { ask } from '@/request'
import type { BillLine } from './bills'

export interface PaidOrder {
  id: string
  /** The bill's number. */
  orderId: string
  billDate?: string
  fee: string
  /** See `stateOf`. */
  status: number
  buildingName?: string
  roomName?: string
  payTime?: string
  payMode?: number
  payType?: number
  payOrderNo?: string
  detailList?: BillLine[]
}

/** Of bills and of payments alike. */
export const stateOf = ({ status }: { status?: number }) =>
  (
    ({
      0: { text: $t('payment.pending-pay', '未缴'), colour: 'orange' },
      1: { text: $t('payment.payment-success', '已缴'), colour: 'green' },
      2: { text: '作废', colour: 'grey' },
    }) as const
  )[status as 0]

const quiet = { isShowLoading: false }

/** One room's, or those of all the user's rooms in a community. */
export const fetchOrders = (fields: { communityId?: string; roomId?: string }, currPage: number) =>
  ask<Rows<PaidOrder>>(
    '/wyLivingPaymentOrder/app/list',
    { ...fields, currPage, pageSize: 10 },
    { ...quiet, method: fields.communityId ? 'POST' : 'GET' },
  )

export const fetchOrder = (id: string) =>
  ask<PaidOrder>('/wyLivingPaymentOrder/app/getById', { id }, { ...quiet, method: 'POST' })

interface Filter {
  communityId: string
  /** "2026" and "03"; empty for all, as the ids. */
  year: string
  mouth: string
  buildingId: string
  roomId: string
  currPage: number
}

/** The whole community's: payments, or the bills that wait for one. */
export const fetchStaffBills = (arePaid: boolean, filter: Filter) =>
  ask<Rows<PaidOrder>>(
    arePaid ? '/wyLivingPaymentOrder/app/listByWy' : '/wyLivingPaymentRecord/app/listByWy',
    { ...filter, pageSize: 10, status: arePaid ? undefined : 0 },
    { ...quiet, method: 'POST' },
  )

export const fetchStaffRooms = (communityId: string, buildId: string) =>
  ask<{ id: string; name: string }[]>(
    '/sqRoom/app/listByBuildId',
    { communityId, buildId },
    { ...quiet, method: 'POST' },
  )
