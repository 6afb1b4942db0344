// Income of a charging site.
import { loadAtSite } from '@/common/chargingSite'

export interface Totals {
  orderCount?: string | number
  elecFee?: string | number
  serveFee?: string | number
  useKwh?: string | number
}

const columns = ['time', 'elecFee', 'serveFee', 'payFee', 'useKwh'] as const
export type Day = Partial<Record<(typeof columns)[number], string>>
type ByDay = Partial<Record<(typeof columns)[number], (string | number)[]>>

export async function fetchTotals() {
  const path = '/chgDataAnalysis/app/financeReport'
  const { data, ...answer } = await loadAtSite<{ data?: Totals | null } | null>(path)
  return { ...answer, data: [data?.data ?? {}] }
}

// One row per day. The last entry of each of the server's lists is the total.
const daysOf = (byDay: ByDay): Day[] =>
  (byDay.time ?? [])
    .slice(0, -1)
    .map((_, at) => Object.fromEntries(columns.map((name) => [name, String(byDay[name]?.[at] ?? '')])))

/** Income by day, between two dates. Without them, the server chooses the days. */
export async function fetchDays([first, last]: readonly string[]) {
  const { data, ...answer } = await loadAtSite<{ data?: ByDay | null }>(
    '/chgDataAnalysis/app/getIncomeSpiltByDay',
    { startTime: first ? `${first} 00:00:00` : '', endTime: last ? `${last} 23:59:59` : '' },
  )
  return { ...answer, data: daysOf(data?.data ?? {}) }
}
