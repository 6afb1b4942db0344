// Charging orders: their states, their texts, and the requests for them.
import { $getChargeStatusObj, $getOrderStatusObj } from '@/common/codeTables'
import { durationText } from '@/common/format'
import type { Tag } from '@/components/RecordCard.vue'
import { $t } from '@/locale'
import { request, load, type RequestOptions } from '@/request'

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
  /** The chosen duration. Missing if the charge runs until the battery is full. */
  chargeTimeSec?: number
  actualChargeTimeSec?: number
  power?: number | string
  useKwh?: number | string
  /** 11 for charging at a charger. */
  payScene?: number
  /** "YYYY-MM-DD HH:mm:ss", like all times of an order. */
  startTime?: string
  endTime?: string
  orderTime?: string
  endType?: number
  /** The price of the charge, in yuan. It grows while the car charges. */
  chargeFee?: number | string
  /** The amount that the user has paid for it. */
  payFee?: number | string
  payType?: number
}

export const chargeStates = { waiting: 1, charging: 2, done: 3 }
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

/** Names the socket in a message. */
export const socketOf = ({ port, deviceName }: Pick<ChargeOrder, 'port' | 'deviceName'>) =>
  `${$t('port', '端口')} ${port ?? ''} ${deviceName ?? ''}`

/** The energy in kWh. Only orders from a charger have a meter reading. */
export const energyOf = ({ useKwh, payScene }: ChargeOrder) =>
  Number(useKwh) && Number(payScene) === 11 ? useKwh : undefined

/** Formats a duration, such as "1小时1分1秒". One full minute or hour stays in the smaller unit: "60秒", "60分0秒". */
export function formatSeconds(duration: number | string) {
  const [minutes, seconds] = split(Number(duration))
  const [hours, rest] = split(minutes)
  return durationText({ hour: hours, minute: rest, second: seconds })
}
const split = (count: number): [number, number] =>
  count > 60 ? [Math.floor(count / 60), count % 60] : [0, count]

/** Formats an amount with one decimal, always rounded down. */
export const formatNumber = (amount: number | string = 0) =>
  // `toFixed` removes floating-point errors: 0.7999999999999999 must become 0.8, not 0.7.
  (Math.trunc(+(Number(amount) * 10).toFixed(6)) / 10).toFixed(1)

/** Start and end of an order: only the times, or with dates if `dated`. */
export function periodText({ startTime, endTime }: ChargeOrder, dated = false) {
  const part = (time?: string | null) => (dated ? time?.slice(5, 16) : time?.slice(10)) ?? ''
  return [part(startTime), part(endTime) || '至今'].join(dated ? ' - - ' : ' -- ')
}

/** Filters for a list of orders. An empty string means no filter. */
export interface OrderFilter {
  /** A charger's serial or an order number. */
  keywordSearch: string
  chargeStatus: string
  status: string
  endType: string
}

/** Endpoints for the user's own orders, and for those of a community that the user operates. */
export type OrderListPath = '/chgChargeOrder/app/list' | '/chgChargeOrder/app/listCommunity'

interface Orders {
  list: ChargeOrder[]
  totalCount?: number
}

export const fetchOrders = (
  path: OrderListPath,
  fields: Record<string, unknown>,
  options: RequestOptions = {},
) => load<Orders>(path, fields, { ...options, method: 'POST' })

export async function fetchRunningOrders(isShowLoading = false) {
  const { data, ...answer } = await request<Orders>(
    '/chgChargeOrder/app/list',
    { chargeStatus: chargeStates.charging },
    { isShowLoading },
  )
  return { ...answer, data: data?.list ?? [] }
}

export async function fetchOrder(id: string, options: RequestOptions = {}) {
  const { data, ...answer } = await load<{ order?: ChargeOrder }>(
    '/chgChargeOrder/app/getOrderChargingInfo',
    { id },
    options,
  )
  return { ...answer, data: data?.order }
}

/** Timeout in ms: a charger may take a minute to answer. */
export const chargerTimeout = 60000

/** Code 0 means that the charger will stop, some seconds later. */
export const stopCharge = ({ communityId, deviceId, port }: ChargeOrder, options: RequestOptions = {}) =>
  request('/chgInfo/app/stopCharge', { communityId, deviceId, port }, { ...options, timeout: chargerTimeout })
