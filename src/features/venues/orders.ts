// Orders: what users have paid for bookings of shared spaces.
import type { Rows } from '@/components'
import { ask } from '@/request'

export interface Order {
  id: number
  status: number
  siteName: string
  orderNo: string
  orderTime: string
  payTime?: string
  payFee?: string
}

const quietly = { isShowLoading: false }

export const fetchOrders = (status: string, currPage: number) =>
  ask<Rows<Order>>('/omSiteApptOrder/app/list', { currPage, pageSize: 10, status }, quietly)

export const fetchOrder = (id?: string) =>
  ask<Order>('/omSiteApptOrder/app/getById', { id }, { method: 'POST', ...quietly })
