// Charging orders: how one runs, what it costs, and the lists of them.
import { $getChargeStatusObj, $getOrderStatusObj } from '@/common/codeTables'
import { spanText } from '@/common/format'
import type { Tag } from '@/components/RecordCard.vue'
import { ask, type AskOptions } from '@/request'

export interface ChargeOrder {
  id: string
  orderNo?: string
  deviceName?: string
  devSn?: string
  port?: number
  deviceId?: string
  communityId?: string
  /** See `chargeStates`. */
  chargeStatus?: number
  /** 1 paid, 2 refunded, 3 to be paid, 4 being refunded. */
  status?: number
  /** How long it was to last; nothing where it runs until the battery is full. */
  chargeTimeSec?: number
  actualChargeTimeSec?: number
  power?: number | string
  useKwh?: number | string
  /** 11: charging. */
  payScene?: number
  /** "YYYY-MM-DD HH:mm:ss", as all its times. */
  startTime?: string
  endTime?: string
  orderTime?: string
  endType?: number
  chargeFee?: number | string
  payFee?: number | string
  payType?: number
}

export const chargeStates = { waits: 1, charging: 2, done: 3 }
export const isCharging = ({ chargeStatus }: Pick<ChargeOrder, 'chargeStatus'>) =>
  Number(chargeStatus) === chargeStates.charging

export const chargeState = ({ chargeStatus }: ChargeOrder): Tag => ({
  text: $getChargeStatusObj()[Number(chargeStatus)],
  colour: isCharging({ chargeStatus }) ? 'green' : 'grey',
})
export const paymentState = ({ status }: Pick<ChargeOrder, 'status'>): Tag => ({
  text: $getOrderStatusObj()[Number(status)],
  colour: Number(status) === 1 ? 'green' : Number(status) === 3 ? 'orange' : 'grey',
})

/** Only what was charged at a charger has a meter. */
export const energyOf = ({ useKwh, payScene }: ChargeOrder) =>
  Number(useKwh) && Number(payScene) === 11 ? useKwh : undefined

/** A duration such as "1小时1分1秒". A full minute or hour stays in the smaller unit: "60秒", "60分0秒". */
export function formatSeconds(duration: number | string) {
  const [minutes, seconds] = split(Number(duration))
  const [hours, rest] = split(minutes)
  return spanText({ hour: hours, minute: rest, second: seconds })
}
const split = (count: number): [number, number] =>
  count > 60 ? [Math.floor(count / 60), count % 60] : [0, count]

/** With one decimal, cut and never raised. */
export const formatNumber = (amount: number | string = 0) =>
  // 1.1 × 10 is 11 on paper, and a little more or less here.
  (Math.trunc(+(Number(amount) * 10).toFixed(6)) / 10).toFixed(1)

/** From its start on: the times of one day, or `dated`. */
export function periodText({ startTime, endTime }: ChargeOrder, dated = false) {
  const part = (time?: string | null) => (dated ? time?.slice(5, 16) : time?.slice(10)) ?? ''
  return [part(startTime), part(endTime) || '至今'].join(dated ? ' - - ' : ' -- ')
}

/** What narrows a list of orders; an empty text narrows nothing. */
export interface OrderChoice {
  /** A charger's serial or an order's number. */
  keywordSearch: string
  chargeStatus: string
  status: string
  endType: string
}

/** The user's own, or those of a community that its operator looks after. */
export type OrderList = '/chgChargeOrder/app/list' | '/chgChargeOrder/app/listCommunity'

interface Orders {
  list: ChargeOrder[]
  totalCount?: number
}

export const fetchOrders = (path: OrderList, fields: Record<string, unknown>, options: AskOptions = {}) =>
  ask<Orders>(path, fields, { ...options, method: 'POST', isShowLoading: false })

export async function fetchRunningOrders(isShowLoading = false) {
  const { data, ...answer } = await ask<Orders>(
    '/chgChargeOrder/app/list',
    { chargeStatus: chargeStates.charging },
    { isShowLoading },
  )
  return { ...answer, data: data?.list ?? [] }
}

/** Without a word of its own where it is one of several looks at the same order. */
export async function fetchOrder(id: string, hasCallback = false, options: AskOptions = {}) {
  const { data, ...answer } = await ask<{ order?: ChargeOrder }>(
    '/chgChargeOrder/app/getOrderChargingInfo',
    { id },
    { ...options, isShowLoading: false, hasCallback },
  )
  return { ...answer, data: data?.order }
}

/** A charger may take a minute to answer. */
export const patience = 60000

/** Done means that the charger will stop, some seconds later. */
export const stopCharge = ({ communityId, deviceId, port }: ChargeOrder, options: AskOptions = {}) =>
  ask('/chgInfo/app/stopCharge', { communityId, deviceId, port }, { ...options, timeout: patience })
