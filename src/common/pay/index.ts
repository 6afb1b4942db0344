// All payments of the app: look up the community's payment platform, show its fee notice, make the order, and let the
// platform take the money.
import { $t } from '@/locale'
import { $showLoading, $showToast, markPage, refreshTopPage, showModal, topPage } from '@/navigation'
import { silence } from '@/platform/apps'
import { $getUserInfo } from '@/records'
import { failureText, LostOrder, silentEnd, type PayRequest } from './order'
import { cash, channels, elsewhere, heldCode } from './platforms'
import { getSupportPayPlatformList } from './supportedPlatforms'
import { mayBePaid, rememberPayment } from './unknownResults'

export { payInMiniProgram } from './miniProgram'
export { failureText, orderCall, silentEnd, type FeeNotice, type PayRequest } from './order'

/**
 * Runs a payment, which calls `success` or `fail`. If the result doesn't come in time, the page reloads what is owed
 * before this function returns and the pay button is enabled again.
 */
export async function pay(request: PayRequest): Promise<undefined> {
  const page = topPage()
  const payer = $getUserInfo()?.id
  const keyOf = (subject: unknown) => JSON.stringify([payer, subject])
  // Only the path: the page's values may hold the payer's access token.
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
  request.alsoPays = (subject) => memory.addSubject(keyOf(subject))
  const ordered = new Promise<void>((resolve) => (request.ordered = resolve))
  const payment = channel(request).then((result) => {
    // Note it now: reloading the page may take long, and by then the user may pay again or have closed the app.
    memory.markPaid(!!request.subject)
    return result
  })
  const ending = settle(request, payment).then((end) => {
    if (end === 'unpaid') memory.markUnpaid()
    return end
  })
  // Only the platform has a time limit: the steps before the order and after the payment end by themselves.
  const yes = () => true
  const isHeard = await Promise.race([payment.then(yes, yes), ordered.then(silence)])
  const end = isHeard && (await ending.finally(request.endLoading))
  request.endLoading()
  // If the user pays elsewhere, the page reloads when they come back.
  if (end && end !== 'lost') return
  $showToast('支付结果未知，请核对后再付')
  await (request.onUnknownResult && request.isWanted() ? request.onUnknownResult() : refreshTopPage())
}

async function settle(request: PayRequest, payment: Promise<unknown>) {
  const payer = $getUserInfo()?.id
  /** False once another user has signed in: the result doesn't concern them. */
  const isPayers = () => $getUserInfo()?.id === payer
  let result: unknown
  try {
    result = await payment
  } catch (failure) {
    if (failure === elsewhere) return 'elsewhere'
    if (failure instanceof LostOrder && (request.onUnknownResult || request.payPlat === cash)) return 'lost'
    if (failure === silentEnd || !isPayers()) return 'unpaid'
    if (request.fail) request.fail(failure)
    else $showToast(failureText(failure) || '支付过程发生错误，请重试')
    return 'unpaid'
  }
  if (!isPayers()) return 'paid'
  const page = topPage()
  if (request.success) await request.success(result)
  else $showToast($t('payment_success', '支付成功'))
  // The page still shows the old amount, unless `success` has opened a new one.
  if (topPage() === page) await refreshTopPage()
  return 'paid'
}
