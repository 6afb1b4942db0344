// Coupons that take something off a charge.
import { couponFilters } from '@/common/coupons'
import type { Discount } from '@/components/CouponCard.vue'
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

export const fetchCoupons = (state: string, currPage: number) =>
  ask<{ list: Coupon[]; totalCount?: number }>(
    '/prefCoupon/app/listUser',
    { pageSize: 10, currPage, type: '', ...couponFilters[state] },
    { method: 'POST', isShowLoading: false },
  )

export const countCoupons = () =>
  ask<{ totalCount?: number } | null>('/prefCoupon/app/listUser', {}, { isShowLoading: false })
