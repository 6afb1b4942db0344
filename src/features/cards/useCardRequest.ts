import { useHandedRecord, useSubmit } from '@/components'
import { $t } from '@/locale'
import { replacePage, usePageFailure, useQuery } from '@/navigation'
import { useLinkToken, type Answer } from '@/request'
import {
  fetchRecord,
  followRequest,
  pageOf,
  pageOfRecord,
  type CardRecord,
  type Kind,
  type Page,
  type Requested,
} from './cards'

/** The end of a form that asks for a card, or for more of one: the page of the request takes the form's place. */
export function useCardRequest(
  kind: Kind,
  checks: () => [holds: unknown, message: string][],
  send: () => Promise<Answer<Requested>>,
  /** Where it is asked for. */
  communityId = useQuery().communityId,
) {
  // Who came by a link with a token extends a card in its name.
  const { monthCardType, accessToken } = useQuery()
  const here = { communityId, monthCardType, accessToken }
  return useSubmit({
    checks,
    send,
    say: (msg) => msg || $t('operate_success', '操作成功'),
    leave: (requested) => followRequest(kind, here, requested),
    lost: () => followRequest(kind, here),
  })
}

/**
 * The request that a page has been opened with. Where a link names one that is no longer `own`'s, its page opens
 * instead: this one neither shows nor asks for money.
 */
export async function useOpenedRequest(kind: Kind, own: Page) {
  const askAgain = usePageFailure()
  const { item, monthCardType, accessToken } = useQuery()
  if (Number(monthCardType) === 1) useLinkToken(accessToken)
  const record = await useHandedRecord<CardRecord>(item, (named) => fetchRecord(kind, named))
  const page = pageOfRecord(kind, record) ?? pageOf(kind, 'month-card-history')
  const values = { item: record, communityId: record.communityId }
  while (page !== pageOf(kind, own) && !(await replacePage(page, values))) await askAgain()
  return record
}
