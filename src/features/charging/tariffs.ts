// What charging costs: for cars by the time of day, for two-wheelers by the charger's power or by energy.

/** The price levels of a day; a tariff's fees are named after them. */
export type Level = 'sharp' | 'peak' | 'shoulder' | 'offPeak'

export interface Period {
  /** With a date that says nothing. */
  startTime?: string | null
  endTime?: string | null
  type: Level
  /** Yuan per kWh, for electricity and service. */
  fee: number | string
  /** 1: it is this time now. */
  isCur?: number | string
}

export type CarTariff = {
  id?: string
  chgCarTimePeriods?: Period[]
} & Partial<Record<`${Level}ElecFee` | `${Level}ServeFee`, number | string>>

export interface BikeTariff {
  id?: string
  /** 3: by energy, at `priceFee`; else by the hour, by the charger's power. */
  type?: number
  priceFee?: number | string
  chgEbikePowers?: { startPower: number; endPower: number; hourFee: number | string }[]
  /** 1: the fees are for the service alone, and electricity costs `elecFee`. */
  isElecServeSplit?: number
  elecFee?: number | string
}

export const isCurrent = ({ isCur }: Period) => Number(isCur) === 1

/** The periods with the current one first, then by their beginning. */
export function byTime(periods: readonly Period[]) {
  const others = periods.filter((period) => !isCurrent(period))
  return [
    ...periods.filter(isCurrent).slice(0, 1),
    ...others.sort((one, other) => (one.startTime ?? '').localeCompare(other.startTime ?? '')),
  ]
}

/** Yuan per kWh now, where there is a price. */
export const currentFee = (tariff: CarTariff | undefined) =>
  tariff?.chgCarTimePeriods?.findLast(isCurrent)?.fee
