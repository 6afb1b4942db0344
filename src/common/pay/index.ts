// All payments of the app: look up the community's payment platform, show its fee notice, make the order, and let the
// platform take the money.
import { $t } from '@/locale'
import { $showLoading, $showToast, markPage, refreshCurrentPage, showModal, currentPage } from '@/navigation'
import { waitForOtherAppTimeout } from '@/platform/apps'
import { $getUserInfo } from '@/records'
import { mayBePaid, newPayment } from './earlierPayments'
import { cash, lastSignInCode, paysElsewhere, platforms } from './platforms'
import { failureText, UnknownResultError, silentEnd, type PayRequest } from './request'
import { getSupportPayPlatformList } from './supportedPlatforms'

export { payInMiniProgram } from './miniProgram'
export { failureText, orderFrom, silentEnd, type FeeNotice, type PayRequest } from './request'

/**
 * Runs a payment, which calls `success` or `fail`. If the result doesn't come in time, the page reloads what is owed
 * before this function returns and the pay button is enabled again.
 */
export async function pay(request: PayRequest): Promise<undefined> {
  const isHere = markPage()
  const payer = $getUserInfo()?.id
  const keyOf = (paidItemId: unknown) => JSON.stringify([payer, paidItemId])
  // Only the path: the page's values may hold the payer's access token.
  const paidItemIds = request.paidItemId?.length ? [request.paidItemId].flat() : [currentPage()?.path]
  const keys = paidItemIds.map(keyOf)
  if (request.communityId) {
    const supported = await getSupportPayPlatformList(request.communityId, request)
    if (!supported) return
    request.payPlat = supported[0] && Number(supported[0].payPlat)
    request.supportPay = supported[0]?.supportPay
  }
  if (!isHere()) return
  const takePayment = platforms[request.payPlat!]
  if (!takePayment) return void $showToast('请配置支付平台')
  const question = mayBePaid(keys)
    ? '上一笔支付的结果未知，可能已经成功。请先核对，仍要继续支付？'
    : request.isAutomatic && request.payPlat === cash && '确认以现金支付？'
  if (question && !(await showModal({ title: $t('hint', '提示'), content: question, focusCancel: true })))
    return

  request.jsCode = lastSignInCode()
  const endLoading = $showLoading($t('loading', '加载中...'), true)
  const memory = newPayment(keys)
  request.addPaidItemId = (paidItemId) => memory.addPaidItemKey(keyOf(paidItemId))
  let startTimeLimit!: () => void
  const timeLimit = new Promise<void>((start) => (startTimeLimit = start)).then(waitForOtherAppTimeout)
  const { remember } = memory
  const payment = takePayment({ request, isHere, remember, startTimeLimit }).then((result) => {
    // Note it now: reloading the page may take long, and by then the user may pay again or have closed the app.
    memory.markPaid(!!request.paidItemId)
    return result
  })
  const ending = reportEnd(request, payment).then((end) => {
    if (end === 'unpaid') memory.markUnpaid()
    return end
  })
  // Only the platform has a time limit: the steps before the order and after the payment end by themselves.
  const yes = () => true
  const isAnswered = await Promise.race([payment.then(yes, yes), timeLimit])
  const end = isAnswered ? await ending.finally(endLoading) : 'unknown'
  endLoading()
  // If the user pays elsewhere, the page reloads when they come back.
  if (end !== 'unknown') return
  $showToast('支付结果未知，请核对后再付')
  await (request.onUnknownResult && isHere() ? request.onUnknownResult() : refreshCurrentPage())
}

/** Waits for the result of a payment, however late it comes, and tells the page and the user. */
async function reportEnd(request: PayRequest, payment: Promise<unknown>) {
  const payer = $getUserInfo()?.id
  /** False once another user has signed in: the result doesn't concern them. */
  const isPayers = () => $getUserInfo()?.id === payer
  let result: unknown
  try {
    result = await payment
  } catch (failure) {
    if (failure === paysElsewhere) return 'elsewhere'
    if (failure instanceof UnknownResultError && (request.onUnknownResult || request.payPlat === cash))
      return 'unknown'
    if (failure === silentEnd || !isPayers()) return 'unpaid'
    if (request.fail) request.fail(failure)
    else $showToast(failureText(failure) || '支付过程发生错误，请重试')
    return 'unpaid'
  }
  if (!isPayers()) return 'paid'
  const page = currentPage()
  if (request.success) await request.success(result)
  else $showToast($t('payment_success', '支付成功'))
  // The page still shows the old amount, unless `success` has opened a new one.
  if (currentPage() === page) await refreshCurrentPage()
  return 'paid'
}
