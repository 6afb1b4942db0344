// Coupons that take something off a charge.
import type { Discount } from '@/components/CouponCard.vue'
import { $t } from '@/locale'
import { ask } from '@/request'

export interface Coupon extends Discount {
  id: string
  templateId?: string
  /** Empty: it holds for ever. */
  invaildTime?: string
  /** 1 once, 2 several times. */
  useType?: number
  /** 1 off the electricity, any other number off the service. */
  disFeeType?: number
}

const filters: Record<string, object> = {
  used: { isUse: true },
  unused: { isUse: false },
  lost: { isInvaild: true },
}

export const couponStates = () => [
  { key: '', value: $t('all', '全部') },
  { key: 'used', value: $t('used', '已使用') },
  { key: 'unused', value: $t('unused', '未使用') },
  { key: 'lost', value: $t('lost', '已失效') },
]

export const fetchCoupons = (state: string, currPage: number) =>
  ask<{ list: Coupon[]; totalCount?: number }>(
    '/prefCoupon/app/listUser',
    { pageSize: 10, currPage, type: '', ...filters[state] },
    { method: 'POST', isShowLoading: false },
  )

export const countCoupons = () =>
  ask<{ totalCount?: number } | null>('/prefCoupon/app/listUser', {}, { isShowLoading: false })
