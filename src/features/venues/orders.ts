// Orders: what users have paid for bookings of shared spaces.
import type { Rows } from '@/components'
import { load } from '@/request'

export interface BookingOrder {
  id: number
  status: number
  siteName: string
  orderNo: string
  orderTime: string
  payTime?: string
  payFee?: string
}

export const fetchOrders = (status: string, currPage: number) =>
  load<Rows<BookingOrder>>('/omSiteApptOrder/app/list', { currPage, pageSize: 10, status })

export const fetchOrder = (id?: string) =>
  load<BookingOrder>('/omSiteApptOrder/app/getById', { id }, { method: 'POST' })
