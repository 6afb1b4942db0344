// Payments for bills, and the lists of bills for staff.
import type { Rows } from '@/components'
import { $t } from '@/locale'
import { load } from '@/request'
import type { Bill, BillLine } from './bills'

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

/** The tag for the state of a bill or payment. */
export const stateOf = ({ status }: { status?: number }) =>
  (
    ({
      0: { text: $t('payment.pending-pay', '未缴'), colour: 'orange' },
      1: { text: $t('payment.payment-success', '已缴'), colour: 'green' },
      2: { text: '作废', colour: 'grey' },
    }) as const
  )[status as 0]

/** Loads the payments for one room, or for all the user's rooms in a community. */
export const fetchOwnOrders = (fields: { communityId?: string; roomId?: string }, currPage: number) =>
  load<Rows<PaidOrder>>(
    '/wyLivingPaymentOrder/app/list',
    { ...fields, currPage, pageSize: 10 },
    { method: fields.communityId ? 'POST' : 'GET' },
  )

export const fetchOrder = (id: string) =>
  load<PaidOrder>('/wyLivingPaymentOrder/app/getById', { id }, { method: 'POST' })

interface Filter {
  communityId: string
  /** Like "2026", and "03" for `mouth`. An empty filter matches everything. */
  year: string
  mouth: string
  buildingId: string
  roomId: string
  currPage: number
}

/** A paid or unpaid bill. */
export interface StaffBill extends Bill {
  id: string
  payTime?: string
}

/** Loads the paid or the unpaid bills of the whole community. */
export const fetchStaffBills = (arePaid: boolean, filter: Filter) =>
  load<Rows<StaffBill>>(
    arePaid ? '/wyLivingPaymentOrder/app/listByWy' : '/wyLivingPaymentRecord/app/listByWy',
    { ...filter, pageSize: 10, status: arePaid ? undefined : 0 },
    { method: 'POST' },
  )

export const fetchStaffRooms = (communityId: string, buildId: string) =>
  load<{ id: string; name: string }[]>(
    '/sqRoom/app/listByBuildId',
    { communityId, buildId },
    { method: 'POST' },
  )
