// Coupons for charging.
import { couponFilters } from '@/common/coupons'
import type { Discount } from '@/components/CouponCard.vue'
import { load } from '@/request'

export interface Coupon extends Discount {
  id: string
  templateId?: string
  /** Empty if the coupon never expires. */
  invaildTime?: string
  /** 1 for a single use, 2 for several. */
  useType?: number
  /** 1 reduces the electricity fee, any other number except 0 the service fee. */
  disFeeType?: number
}

export const fetchCoupons = (state: string, currPage: number) =>
  load<{ list: Coupon[]; totalCount?: number }>(
    '/prefCoupon/app/listUser',
    { pageSize: 10, currPage, type: '', ...couponFilters[state] },
    { method: 'POST' },
  )

export const countCoupons = () => load<{ totalCount?: number } | null>('/prefCoupon/app/listUser')
