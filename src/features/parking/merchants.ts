// Parking coupons that shops give to their customers, either for a plate or as a QR code to scan.
import { couponFilters } from '@/common/coupons'
import { countText } from '@/common/format'
import type { Rows } from '@/components'
import type { Discount } from '@/components/CouponCard.vue'
import { $t } from '@/locale'
import { $showToast } from '@/navigation'
import { currentCommunity } from '@/records'
import { request, load, notSignedIn } from '@/request'
import type { Coupon } from './lane'

export interface CouponTemplate extends Discount {
  id: string
  /** The name of the shop. */
  ownName?: string
  /** When coupons expire. 1: at `invaildTime`, 2: `invaildTimeSec` seconds after issue, otherwise never. */
  couponInvalidType?: number
  invaildTime?: string
  invaildTimeSec?: number
  /** The number of coupons left and in total, then the same in yuan. */
  grantCount?: number
  totalGrantCount?: number
  grantAmont?: number | string
  totalGrantAmont?: number | string
}

export function validityOf({ couponInvalidType, invaildTime, invaildTimeSec }: CouponTemplate) {
  if (Number(couponInvalidType) === 1) return invaildTime
  if (Number(couponInvalidType) === 2)
    return invaildTimeSec
      ? countText(+(invaildTimeSec / 3600).toFixed(2), 'hour', $t('hours_validity', '小时内有效'))
      : ''
  return $t('perpetual', '永久')
}

const post = { method: 'POST' }
const here = () => ({ pageSize: 10, communityId: currentCommunity()?.id })

export const fetchTemplates = (currPage: number) =>
  load<Rows<CouponTemplate>>('/prefCouponTemplate/app/list', { ...here(), currPage }, post)

/** The server may refuse without a message: the user then sees a general one. */
export async function sendCoupon(fields: { carNo: string; num: number; templateId: string }) {
  const answer = await request('/prefCouponTemplate/h5/sendCoupon', fields, { method: 'POST' })
  if (answer.code !== 0 && !answer.msg && answer.code !== notSignedIn)
    $showToast($t('bt_error_code-10000', '操作失败'))
  return answer
}

export interface CouponCode {
  qrCode?: string
  /** The QR code as a picture, if the server doesn't send its text. */
  qrCodeBase64?: string
  /** How long the code is valid, in seconds. */
  qrcodeInvaildTimeSec?: number
}

export const fetchCode = (id: string) =>
  request<CouponCode | undefined>('/prefCouponTemplate/app/generateQrCode', { id }, { method: 'POST' })

export const fetchIssued = (state: string, owner: string, currPage: number) =>
  load<Rows<Coupon>>(
    '/prefCoupon/app/list',
    { ...here(), currPage, ...couponFilters[state], owner: owner || undefined },
    post,
  )
