import { useHandedRecord, useSubmit, type Check } from '@/components'
import { $t } from '@/locale'
import { openPage, replacePage, usePageFailure, useQuery } from '@/navigation'
import { useLinkToken, type Answer } from '@/request'
import {
  fetchRecord,
  followRequest,
  pageOf,
  pageOfRecord,
  type CardRecord,
  type Kind,
  type Page,
  type RecordKey,
} from './cards'

/**
 * Submits a form that requests a new card or an extension. The page of the request then replaces the form. If no answer
 * arrives, the list of requests shows whether the server has it.
 */
export function useCardRequest(
  kind: Kind,
  options: {
    validate: () => Check[]
    send: () => Promise<Answer<RecordKey>>
    /** Returns the plates or card numbers of the card. */
    numbers: () => string
    /** The community that the request belongs to. */
    communityId?: string
    /** Opens the list of requests on top of the form, for a long one that the user may have to send again. */
    keepsForm?: boolean
  },
) {
  const { validate, send, numbers, communityId, keepsForm } = options
  // If a link with a token has opened the form, the next page needs the token, too.
  const { monthCardType, accessToken } = useQuery()
  const here = { communityId, monthCardType, accessToken }
  return useSubmit({
    validate,
    send,
    about: numbers,
    successMessage: (msg) => msg || $t('operate_success', '操作成功'),
    next: (requested) => followRequest(kind, here, requested),
    onNoAnswer: () =>
      keepsForm ? openPage(pageOf(kind, 'month-card-history'), here) : followRequest(kind, here),
  })
}

/**
 * Returns the request that the page `own` was opened with. A link may name one that has changed its state since: the
 * page for that state then replaces this one, which might otherwise ask for money again.
 */
export async function useOpenedRequest(kind: Kind, own: Page) {
  const askAgain = usePageFailure()
  const { item, monthCardType, accessToken } = useQuery()
  if (Number(monthCardType) === 1) useLinkToken(accessToken)
  const record = await useHandedRecord<CardRecord>(item, (key) => fetchRecord(kind, key))
  const page = pageOfRecord(kind, record) ?? pageOf(kind, 'month-card-history')
  const values = { item: record, communityId: record.communityId }
  while (page !== pageOf(kind, own) && !(await replacePage(page, values))) await askAgain()
  return record
}
