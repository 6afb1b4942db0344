// Chargers for cars and two-wheelers, and their ports.
import { $getConnectionStatusObj } from '@/common/codeTables'
import type { Tag } from '@/components/RecordCard.vue'
import { request, load, type RequestOptions } from '@/request'
import type { BikeTariff, CarTariff } from './tariffs'
import type { Wallet } from './wallet'

export const categories = { twoWheeler: 2001, car: 2002 }
/** Values of `carChgType`, for car chargers. */
export const currents = { direct: 0, alternating: 1 }

export interface Port {
  port: number
  deviceId?: string
  /** See `portStates`. */
  status: number
  /** The server's text for `status`. */
  statusMsg?: string
}

export const portStates = { free: 0, charging: 1, plugged: 2 }
/** A port counts as busy while the server doesn't report its state. */
export const canStartCharge = ({ status }: Port) =>
  [portStates.free, portStates.plugged].some((state) => String(state) === String(status))

export interface Charger {
  id?: string
  devSn: string
  name?: string
  communityId?: string
  category?: number
  carChgType?: number
  connectionStatus?: number
  chgPortStatus?: Port[] | null
  /** In watts. */
  maxPower?: number
  modelName?: string
  ipAddress?: string
  firmwareVersion?: string
  /** Passed on to the reservation form. */
  prod?: unknown
}

export const portsOf = ({ chgPortStatus }: Charger) => chgPortStatus ?? []

export const isForCars = ({ category }: Charger) => Number(category) === categories.car
export const currentText = ({ carChgType }: Charger) =>
  Number(carChgType) === currents.alternating ? '交流' : '直流'

export const connection = ({ connectionStatus }: Charger): Tag => ({
  text: $getConnectionStatusObj()[Number(connectionStatus)] ?? $getConnectionStatusObj()[0],
  colour: Number(connectionStatus) === 1 ? 'green' : 'red',
})

export const powerText = ({ maxPower }: Charger) =>
  Number(maxPower) ? `${Number(maxPower) / 1000}KW` : '暂无'

/** Data for the charger's page: the charger, its prices and the user's wallet. */
export interface ChargerAndWallet {
  device: Charger
  chgFeePatternEbike?: BikeTariff
  chgFeePatternCar?: CarTariff
  payWallet?: Wallet
  /** In yuan. If the wallet's balance drops below it, a car stops charging. */
  balanceLimit?: number | string
}

/** If nobody can charge there, the server refuses and its message tells why. */
export const fetchChargerAndWallet = (devSn: string, isShowLoading = false) =>
  request<ChargerAndWallet>('/chgInfo/app/getChargeInfoByDevice', { devSn }, { isShowLoading })

/** The chargers of a community, all or only those of one kind. */
export const fetchChargers = (
  communityId: string,
  filter: Partial<Record<'category' | 'carChgType' | 'pageSize', number>> = {},
  options: RequestOptions = {},
) =>
  load<{ list: Charger[] }>('/chgDevice/app/list', { communityId, ...filter }, { method: 'POST', ...options })
