// Purchases that a page of the app hands over to the page with the same path in the companion mini-program.
import { readRecord } from '@/navigation'
import { $getUserToken, currentCommunity } from '@/records'

/** The buyer's token and the community. A purchase without one of them can't be paid. */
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
