// The car park's income, and how full it is.
import { sumOf } from '@/common/money'
import { readStored } from '@/platform/storage'
import { currentCommunity } from '@/records'
import { load } from '@/request'

export interface TodaysFigures {
  curDayTotalPayFee?: string | number
  curDayTotalFolw?: string | number
  totalLot?: string | number
  useLot?: string | number
}

/** Amounts by day or month, with a series for each payment channel. */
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

export const fetchTodaysFigures = () =>
  load<TodaysFigures | undefined>('/parkDataAnalysis/app/getParkBasicFacts', { communityId: here() })
export const fetchBill = (type: string, time: string) =>
  load<Bill | undefined>('/parkCardOrder/app/getParkOrderStats', { type, time, communityId: here() })
export const fetchYesterdaysIncome = () =>
  load<Income | undefined>('/parkCardOrder/app/getYesterdayParkOrderStats', { communityId: here() })

/** Whether the user's department runs the car park. */
export const canDepartmentManageCarPark = () => Number(readStored('home-wyDept')?.permAppParkManage) === 1

/** The chart's data: one channel, by its index in `series`, or the sum of all. */
export function seriesOrTotal({ categories, series }: Bill, channel?: number) {
  if (channel !== undefined) {
    const one = series[channel]
    return { name: one?.name ?? '', data: one?.data?.map(Number) ?? [] }
  }
  // Some servers send the total as one more series.
  const channels = series.filter(({ name }) => name !== '总计')
  return { name: '所有', data: categories.map((_, at) => sumOf(channels.map(({ data }) => data?.[at] ?? 0))) }
}
