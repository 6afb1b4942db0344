// Prices for charging: for cars by time of day, for two-wheelers by power or by energy.

/** The price levels of a day. The fees of a `CarTariff` begin with these names. */
export type Level = 'sharp' | 'peak' | 'shoulder' | 'offPeak'

export interface Period {
  /** Date and time, of which only the time matters. */
  startTime?: string | null
  endTime?: string | null
  type: Level
  /** In yuan per kWh, for electricity and service together. */
  fee: number | string
  /** 1 for the current period. */
  isCur?: number | string
}

export type CarTariff = {
  id?: string
  chgCarTimePeriods?: Period[]
} & Partial<Record<`${Level}ElecFee` | `${Level}ServeFee`, number | string>>

export interface BikeTariff {
  id?: string
  /** 3 charges by energy, at `priceFee`. Otherwise the price is per hour and depends on the power. */
  type?: number
  priceFee?: number | string
  chgEbikePowers?: { startPower: number; endPower: number; hourFee: number | string }[]
  /** 1 if the fees only cover the service. Electricity then costs `elecFee` per kWh. */
  isElecServeSplit?: number
  elecFee?: number | string
}

export const isCurrent = ({ isCur }: Period) => Number(isCur) === 1

/** The current period first, then the others by start time. */
export function sortCurrentFirst(periods: readonly Period[]) {
  const others = periods.filter((period) => !isCurrent(period))
  return [
    ...periods.filter(isCurrent).slice(0, 1),
    ...others.sort((one, other) => (one.startTime ?? '').localeCompare(other.startTime ?? '')),
  ]
}

/** The current price in yuan per kWh, if there is one. */
export const currentFee = (tariff: CarTariff | undefined) =>
  tariff?.chgCarTimePeriods?.findLast(isCurrent)?.fee
