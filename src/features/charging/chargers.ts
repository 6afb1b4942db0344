// Chargers: sockets for two-wheelers and chargers for cars, with their ports.
import { $getConnectionStatusObj } from '@/common/codeTables'
import type { Tag } from '@/components/RecordCard.vue'
import { ask, type AskOptions } from '@/request'
import type { BikeTariff, CarTariff } from './tariffs'
import type { Wallet } from './wallet'

export const categories = { twoWheeler: 2001, car: 2002 }
/** The `carChgType` of a car charger. */
export const currents = { direct: 0, alternating: 1 }

export interface Port {
  port: number
  deviceId?: string
  /** See `portStates`. */
  status: number
  /** The server's own words for it. */
  statusMsg?: string
}

export const portStates = { free: 0, charging: 1, plugged: 2 }
/** A port whose state the server doesn't tell isn't. */
export const isFree = ({ status }: Port) =>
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
  /** Handed on to the reservation form. */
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

/** A charger as its own page shows it: with its prices and the user's money. */
export interface ChargeDevice {
  device: Charger
  chgFeePatternEbike?: BikeTariff
  chgFeePatternCar?: CarTariff
  payWallet?: Wallet
  /** In yuan: below it the charge of a car ends. */
  balanceLimit?: number | string
}

/** A refusal tells why nobody can charge there. */
export const fetchChargeDevice = (devSn: string, isShowLoading = false) =>
  ask<ChargeDevice>('/chgInfo/app/getChargeInfoByDevice', { devSn }, { isShowLoading })

/** The chargers of a community, of one kind or all. */
export const fetchChargers = (
  communityId: string,
  filter: Partial<Record<'category' | 'carChgType' | 'pageSize', number>> = {},
  options: AskOptions = {},
) =>
  ask<{ list: Charger[] }>(
    '/chgDevice/app/list',
    { communityId, ...filter },
    { method: 'POST', ...options, isShowLoading: false },
  )
