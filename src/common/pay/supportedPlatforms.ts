// The payment platforms of a community, and its fee notice, which the user must accept first.
import DOMPurify from 'dompurify'
import { $t } from '@/locale'
import { markPage, showModal } from '@/navigation'
import { load } from '@/request'
import type { PayRequest } from './request'

interface SupportedPlatform {
  payPlat: number
  supportPay?: number | string
  /** The community's fee notice, as HTML. */
  annmContent?: string | number | null
}

type NoticeOptions = Pick<PayRequest, 'showPaymentFeeConfirm'>

/** Returns `undefined` if the request fails, or the user leaves the page or declines the fee notice. */
export async function getSupportPayPlatformList(
  communityId: string | number,
  request: NoticeOptions = {},
): Promise<SupportedPlatform[] | undefined> {
  const isHere = markPage()
  const path = '/payConfig/app/getSupportPay'
  const { code, data } = await load<SupportedPlatform[]>(path, { communityId })
  if (code !== 0 || !isHere()) return
  const platforms = Array.isArray(data) ? data : []
  const notice = platforms.map(({ annmContent }) => String(annmContent ?? '')).find((html) => html.trim())
  return !notice || (await confirmNotice(notice, request)) ? platforms : undefined
}

async function confirmNotice(html: string, { showPaymentFeeConfirm }: NoticeOptions) {
  if (!showPaymentFeeConfirm) return showModal({ title: $t('hint', '提示'), content: plainText(html) })
  try {
    return await showPaymentFeeConfirm({
      time: '',
      location: '',
      reminderPayInfo: '',
      reminderPayInfoHtml: html,
    })
  } catch {
    return false
  }
}

function plainText(html: string) {
  const lines = html.replace(/<(br|\/p|\/div|\/li)\b/gi, '\n$&')
  const { textContent } = DOMPurify.sanitize(lines, { RETURN_DOM: true })!
  return textContent!.replaceAll('\u00a0', ' ').trim()
}
