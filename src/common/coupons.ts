// Lists of coupons by state: those that drivers hold, and those that shops have issued.
import { $t } from '@/locale'

/** The server's filter for each state. Without one, it returns all coupons. */
export const couponFilters: Record<string, object> = {
  used: { isUse: true },
  unused: { isUse: false },
  lost: { isInvaild: true },
}

const states = () => [
  { key: '', value: $t('all', '全部') },
  { key: 'used', value: $t('used', '已使用') },
  { key: 'unused', value: $t('unused', '未使用') },
  { key: 'lost', value: $t('lost', '已失效') },
]

interface CouponList {
  rows: readonly unknown[]
  total: number
  state: string
}

/** The tab that is open also shows the number of its coupons. */
export function couponTabs(openTab: string, { rows, total, state }: CouponList) {
  const isKnown = rows.length > 0 || state === 'end'
  return states().map(({ key, value }) => ({
    key,
    value: isKnown && key === openTab ? `${value}(${total})` : value,
  }))
}
