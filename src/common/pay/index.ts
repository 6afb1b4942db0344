// Every payment of the app: the community's platform is asked for, its notice on fees shown, the order made, and the
// platform takes the money.
import DOMPurify from 'dompurify'
import { $t } from '@/locale'
import { $showLoading, $showToast, markPage, refreshTopPage, showModal, topPage } from '@/navigation'
import { silence } from '@/platform/apps'
import { $getUserInfo } from '@/records'
import { ask } from '@/request'
import { ended, failureText, LostOrder, type PayRequest } from './order'
import { cash, channels, elsewhere, heldCode } from './platforms'
import { mayBePaid, rememberPayment } from './unheard'

export { handOver } from './handOver'
export { ended, failureText, orderCall, type FeeNotice, type PayRequest } from './order'

/**
 * Pays, which ends in one of three ways: `success`, `fail`, or unheard, when nobody can tell in time. The page then
 * reads anew what is owed before its button is free.
 */
export async function pay(request: PayRequest): Promise<undefined> {
  const page = topPage()
  const payer = $getUserInfo()?.id
  const keyOf = (subject: unknown) => JSON.stringify([payer, subject])
  // Not what the page was opened with: a purchase that is handed over holds its payer's token.
  const subjects = request.subject?.length ? [request.subject].flat() : [page?.path]
  const paid = subjects.map(keyOf)
  request.isWanted = markPage()
  if (request.communityId) {
    const platforms = await getSupportPayPlatformList(request.communityId, request)
    if (!platforms) return
    request.payPlat = platforms[0] && Number(platforms[0].payPlat)
    request.supportPay = platforms[0]?.supportPay
  }
  if (!request.isWanted()) return
  const channel = channels[request.payPlat!]
  if (!channel) return void $showToast('请配置支付平台')
  const content = mayBePaid(paid)
    ? '上一笔支付的结果未知，可能已经成功。请先核对，仍要继续支付？'
    : request.isAutomatic && request.payPlat === cash && '确认以现金支付？'
  if (content && !(await showModal({ title: $t('hint', '提示'), content, isFinal: true }))) return
  request.jsCode = heldCode()
  request.endLoading = $showLoading($t('loading', '加载中...'), true)
  const memory = rememberPayment(paid)
  request.alsoPays = (subject) => memory.alsoPays(keyOf(subject))
  const ordered = new Promise<void>((resolve) => (request.ordered = resolve))
  const payment = channel(request).then((result) => {
    // At once: the page may take long to read anew, and the user may be paying again by then, or have closed the app.
    memory.isPaid(!!request.subject)
    return result
  })
  const ending = settle(request, payment).then((end) => {
    if (end === 'unpaid') memory.isUnpaid()
    return end
  })
  // What comes before the order stands ends by itself, and so does what follows the payment.
  const yes = () => true
  const isHeard = await Promise.race([payment.then(yes, yes), ordered.then(silence)])
  const end = isHeard && (await ending.finally(request.endLoading))
  request.endLoading()
  // Who pays elsewhere finds the page read anew on the way back.
  if (end && end !== 'lost') return
  $showToast('支付结果未知，请核对后再付')
  await (request.lost && request.isWanted() ? request.lost() : refreshTopPage())
}

async function settle(request: PayRequest, payment: Promise<unknown>) {
  const payer = $getUserInfo()?.id
  /** Somebody else may have signed in meanwhile: it is no news of theirs. */
  const isPayers = () => $getUserInfo()?.id === payer
  let result: unknown
  try {
    result = await payment
  } catch (failure) {
    if (failure === elsewhere) return 'elsewhere'
    if (failure instanceof LostOrder && (request.lost || request.payPlat === cash)) return 'lost'
    if (failure === ended || !isPayers()) return 'unpaid'
    if (request.fail) request.fail(failure)
    else $showToast(failureText(failure) || '支付过程发生错误，请重试')
    return 'unpaid'
  }
  if (!isPayers()) return 'paid'
  const page = topPage()
  if (request.success) await request.success(result)
  else $showToast($t('payment_success', '支付成功'))
  // Where what was owed still shows: a page that has opened since has just been read.
  if (topPage() === page) await refreshTopPage()
  return 'paid'
}

interface Platform {
  payPlat: number
  supportPay?: number | string
  /** The community's notice on fees, as HTML. */
  annmContent?: string | number | null
}

/** The platforms of a community, once the user has agreed to its notice; nothing when they haven't. */
export async function getSupportPayPlatformList(
  communityId: string | number,
  request: Pick<PayRequest, 'showPaymentFeeConfirm' | 'isWanted'> = {},
): Promise<Platform[] | undefined> {
  const path = '/payConfig/app/getSupportPay'
  const { code, data } = await ask<Platform[]>(path, { communityId }, { isShowLoading: false })
  if (code !== 0 || request.isWanted?.() === false) return
  const platforms = Array.isArray(data) ? data : []
  const notice = platforms.map(({ annmContent }) => String(annmContent ?? '')).find((html) => html.trim())
  return !notice || (await confirmNotice(notice, request)) ? platforms : undefined
}

async function confirmNotice(
  html: string,
  { showPaymentFeeConfirm }: Pick<PayRequest, 'showPaymentFeeConfirm'>,
) {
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

const plainText = (html: string) => {
  const lines = html.replace(/<(br|\/p|\/div|\/li)\b/gi, '\n$&')
  const { textContent } = DOMPurify.sanitize(lines, { RETURN_DOM: true })!
  return textContent!.replaceAll('\u00a0', ' ').trim()
}
