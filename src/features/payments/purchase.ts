// Purchases that a page of the app hands to the page of the same path in the companion mini-program.
import { useResult } from '@/components'
import { $t } from '@/locale'
import { readRecord, type PagePath } from '@/navigation'
import { $getUserToken, currentCommunity } from '@/records'

/** Whose purchase it is and where; without either nothing is paid. */
export interface Purchase {
  communityId: string
  accessToken: string
}

export const newPurchase = <More extends object>(communityId?: string | null, more?: More) => ({
  communityId: communityId ?? currentCommunity()?.id ?? '',
  accessToken: $getUserToken(),
  ...more,
})

export function readPurchase<More>(text?: string): (Purchase & Partial<More>) | undefined {
  const purchase = readRecord<Purchase & Partial<More>>(text)
  return purchase?.accessToken && purchase.communityId ? purchase : undefined
}

/** For `success` of a payment. */
export const useSuccessPage = (path: PagePath = '/sub-package/pages/payment/paySuccess') =>
  useResult($t('payment_success', '支付成功'), path)
