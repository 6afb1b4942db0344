// Orders: what users have paid for bookings of shared spaces.
import type { Rows } from '@/components'
import { load } from '@/request'

export interface Order {
  id: number
  status: number
  siteName: string
  orderNo: string
  orderTime: string
  payTime?: string
  payFee?: string
}

export const fetchOrders = (status: string, currPage: number) =>
  load<Rows<Order>>('/omSiteApptOrder/app/list', { currPage, pageSize: 10, status })

export const fetchOrder = (id?: string) =>
  load<Order>('/omSiteApptOrder/app/getById', { id }, { method: 'POST' })
