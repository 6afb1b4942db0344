import { loadAtSite, requestAtSite } from '@/common/chargingSite'
import type { PricePeriod } from './hours'

/** The price levels for charging a car, by the load on the power grid. */
export const prices = { sharp: '尖段', peak: '峰段', shoulder: '平段', offPeak: '谷段' }
export type Price = keyof typeof prices
export type Fees = Record<`${Price}${'Elec' | 'Serve'}Fee`, string | number>

const feeNames = (Object.keys(prices) as Price[]).flatMap(
  (price) => [`${price}ElecFee`, `${price}ServeFee`] as const,
)
export const zeroFees = () => Object.fromEntries(feeNames.map((name) => [name, 0])) as Fees
export const feesOf = (tariff: Partial<Record<keyof Fees, string | number | null>>) =>
  Object.fromEntries(feeNames.map((name) => [name, tariff[name] ?? ''])) as Fees

export interface CarTariff extends Partial<Record<keyof Fees, string | number | null>> {
  id: string
  name?: string
  /** The price periods, as JSON. */
  data?: string | null
}

export interface EbikeTariff {
  id: string
  name?: string
  /** 0 by time, 1 per charge, 3 by energy. */
  type?: number | string
  minimumFee?: string | number | null
  elecFee?: string | number | null
}

/** The fee per hour for a range of power, in watts. */
export interface PowerBand {
  from: string
  to: string
  fee: string
}

const post = { method: 'POST' }

export const fetchCarTariff = () =>
  loadAtSite<CarTariff | undefined>('/chgFeePatternCar/app/getOne', {}, post)
export const saveCarTariff = (tariff: Fees & { id: string; name: string }, periods: readonly PricePeriod[]) =>
  requestAtSite('/chgFeePatternCar/app/updateById', { ...tariff, data: JSON.stringify(periods) }, post)

export const fetchEbikeTariff = () =>
  loadAtSite<EbikeTariff | undefined>('/chgFeePatternEbike/app/getOne', {}, post)
export const saveEbikeTariff = (tariff: EbikeTariff) =>
  requestAtSite('/chgFeePatternEbike/app/updateById', { ...tariff }, post)
