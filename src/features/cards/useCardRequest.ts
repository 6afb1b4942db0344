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
  // Who came by a link with a token has asked in its name.
  const { monthCardType, accessToken } = useQuery()
  const here = { communityId, monthCardType, accessToken }
  /** Once the server may have taken the request it isn't sent again: another tap looks for it. */
  let look: (() => Promise<void>) | undefined
  return useSubmit({
    checks: () => (look ? [] : checks()),
    send: async () => (look ? void (await look()) : send()),
    success: (requested) => void (look = () => followRequest(kind, here, requested)),
    say: (msg) => msg || $t('operate_success', '操作成功'),
    leave: () => look!(),
    lost: () => (look = () => followRequest(kind, here))(),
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
