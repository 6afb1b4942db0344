// Orders for parking fees and for cards.
import { $getPayChargeStatusObj, $getPayStatusObj } from '@/common/codeTables'
import type { Rows } from '@/components'
import type { Tag } from '@/components/RecordCard.vue'
import { currentCommunity } from '@/records'
import { load } from '@/request'
import { rangeWithSeconds } from './cars'

export interface Order {
  id: string
  orderNo?: string
  /** 1 paid, 2 refunded, otherwise unpaid. */
  status?: number
  payType?: number | string
  payMode?: number | string
  /** "0": no invoice yet. */
  isInvoice?: string | number
  carNo?: string
  tags?: string
  cardType?: number
  companyId?: string
  payFee?: string | number
  startTime?: string
  endTime?: string
  orderTime?: string
}

export type OrderFilter = {
  carNo: string
  payType: string
  payMode: string
  endType: string
  isInvoice: string
  time: string[]
}

export const orderLists = { parking: '/parkParkingOrder/app/list', cards: '/parkCardOrder/app/listCommunity' }

export const fetchOrders = (
  list: keyof typeof orderLists,
  { time, ...filter }: OrderFilter,
  currPage: number,
) =>
  load<Rows<Order>>(
    orderLists[list],
    {
      ...filter,
      datetimerange: rangeWithSeconds(time).filter(Boolean),
      communityId: currentCommunity()?.id,
      pageSize: 10,
      currPage,
    },
    { method: 'POST' },
  )

const states: Record<number, Tag> = {
  1: { text: '已完成', colour: 'green' },
  2: { text: '已退款', colour: 'grey' },
}
export const orderState = ({ status }: Order): Tag =>
  states[Number(status)] ?? { text: '待支付', colour: 'orange' }

export const payTypeText = ({ payType }: Order) => $getPayStatusObj()[Number(payType)] ?? '现金支付'
export const payModeText = ({ payMode }: Order) => $getPayChargeStatusObj()[Number(payMode)] ?? '付款码'
export const cardTypeText = ({ cardType }: Order) =>
  ({ 1: '月卡', 2: '短期卡' })[Number(cardType)] ?? '储蓄卡'

/** The start and end time, without the year. */
export const periodText = ({ startTime, endTime }: Order) =>
  `${(startTime ?? '').slice(5)} - - ${(endTime ?? '').slice(5)}`
