// Purchases that a page of the app hands to the page of the same path in the companion program.
import { $t } from '@/locale'
import { $showToast, readRecord, replacePage, useIsOnTop, type PagePath } from '@/navigation'
import { $getUserToken, currentCommunity } from '@/records'

/** Whose purchase it is and where; without either nothing is paid. */
export interface Purchase {
  communityId: string
  accessToken: string
}

export const newPurchase = <More extends object>(communityId = currentCommunity()?.id, more?: More) => ({
  communityId: communityId ?? '',
  accessToken: $getUserToken(),
  ...more,
})

export function readPurchase<More>(text?: string): (Purchase & Partial<More>) | undefined {
  const purchase = readRecord<Purchase & Partial<More>>(text)
  return purchase?.accessToken && purchase.communityId ? purchase : undefined
}

/** For `success` of a payment: the page that says so takes the place of this one, where the user is still here. */
export function useSuccessPage(path: PagePath = '/sub-package/pages/payment/paySuccess') {
  const isOnTop = useIsOnTop()
  return (values?: Record<string, unknown>) =>
    isOnTop.value ? replacePage(path, values) : $showToast($t('payment_success', '支付成功'))
}
