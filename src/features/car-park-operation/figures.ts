// What the car park earns, and how full it is.
import { readStored } from '@/platform/storage'
import { currentCommunity } from '@/records'
import { ask } from '@/request'

export interface Facts {
  curDayTotalPayFee?: string | number
  curDayTotalFolw?: string | number
  totalLot?: string | number
  useLot?: string | number
}

/** Amounts by day or month, for each way in which they came in. */
export interface Bill {
  categories: string[]
  series: { name: string; data: (string | number)[] }[]
}

export interface Income {
  parkingIncome?: string | number
  cardIncome?: string | number
}

export const billTypes = { day: '1', month: '2' }

const here = () => currentCommunity()?.id
const quietly = { isShowLoading: false }

export const fetchFacts = () =>
  ask<Facts | undefined>('/parkDataAnalysis/app/getParkBasicFacts', { communityId: here() }, quietly)
export const fetchBill = (type: string, time: string) =>
  ask<Bill | undefined>('/parkCardOrder/app/getParkOrderStats', { type, time, communityId: here() }, quietly)
export const fetchIncome = () =>
  ask<Income | undefined>('/parkCardOrder/app/getYesterdayParkOrderStats', { communityId: here() }, quietly)

/** Whether the user's department runs the car park. */
export const managesCarPark = () =>
  Number(readStored<{ permAppParkManage?: unknown } | null>('home-wyDept')?.permAppParkManage) === 1

/** All ways together, or the one at that place of the bill. */
export function columnsOf({ categories, series }: Bill, channel?: number) {
  if (channel !== undefined) {
    const one = series[channel]
    return { name: one?.name ?? '', data: one?.data?.map(Number) ?? [] }
  }
  // Some servers add the sum as one more way.
  const ways = series.filter(({ name }) => name !== '总计')
  const data = categories.map((_, at) =>
    ways.reduce((sum, { data }) => sum + Math.round(Number(data?.[at] ?? 0) * 100), 0),
  )
  return { name: '所有', data: data.map((cents) => cents / 100) }
}
