// The payment platforms: what each one needs from the order, and where the user pays.
import { $t } from '@/locale'
import { $showToast, openPage, refreshCurrentPage } from '@/navigation'
import { chatApp, chatSignInCode, type ChatOrder } from '@/platform/chatApp'
import { inShell } from '@/platform/shell'
import { uniEnvConfigParams } from '@/settings'
import { failureText, UnknownResultError, silentEnd, type PayRequest } from './request'

/** A running payment. */
export interface Payment {
  request: PayRequest
  /** False once the user has left the page that pays. */
  isHere: () => boolean
  /** Called just before the order is made: until then, nothing can be paid. */
  remember: () => void
  /** Called when the order is made: from now on, the platform must answer in time. */
  startTimeLimit: () => void
}

/** Thrown if the user pays in the platform's own mini-program or web page, which doesn't report the result. */
export const paysElsewhere = Symbol('paysElsewhere')

/** Makes the order. For cash, this is the whole payment. */
async function makeOrder({ request, remember }: Payment) {
  remember()
  try {
    return await request.beforePay(request.jsCode!, request.payPlat!, request)
  } catch (reason) {
    // The server refused the order: the bill may be paid by now, or its amount may have changed.
    if (reason !== silentEnd && !(reason instanceof UnknownResultError)) void refreshCurrentPage()
    throw reason
  }
}

/** Makes an order for a platform to collect. Ends the payment if the user leaves the page before or meanwhile. */
async function makeOrderToCollect(payment: Payment) {
  const { request, isHere, startTimeLimit } = payment
  if (!isHere()) throw silentEnd
  const parameters = await makeOrder(payment).catch(async (reason) => {
    // The order may have been made, and if it costs nothing, it is settled.
    if (reason instanceof UnknownResultError && !request.onUnknownResult) await refreshCurrentPage()
    throw reason
  })
  // Without parameters there is nothing to collect: the order cost nothing and is settled.
  if (!parameters) void refreshCurrentPage()
  if (!isHere()) throw silentEnd
  startTimeLimit()
  return parameters
}

/** Makes such an order. If its parameters lack `needed`, shows the reason, or `text`, and ends the payment. */
async function makeOrderWith<Parameters>(payment: Payment, needed: keyof Parameters, text: string) {
  let reason: unknown
  try {
    const parameters = (await makeOrderToCollect(payment)) as Parameters | undefined
    if (parameters?.[needed]) return parameters
  } catch (error) {
    if (error instanceof UnknownResultError && payment.request.onUnknownResult) throw error
    reason = error
  }
  if (reason !== silentEnd) $showToast(failureText(reason) || text)
  throw silentEnd
}

/** The last sign-in code, for platforms that don't request a new one. */
let lastCode = ''
export const lastSignInCode = () => lastCode

/** The text for when the phone can't reach the chat app; a browser never can. */
export const noChatAppText = () =>
  inShell ? $t('no_support', '暂不支持该功能') : $t('goto_app_use', '请前往APP使用此功能')

async function signInCode() {
  try {
    return await chatSignInCode()
  } catch (error) {
    const reason = (await chatApp()) ? '微信授权登录失败' : noChatAppText()
    $showToast(failureText(error) || reason)
    throw silentEnd
  }
}

async function payInChatApp(payment: Payment) {
  payment.request.jsCode = await signInCode()
  const parameters = await makeOrderWith<ChatOrder>(payment, 'paySign', '没有微信支付相关的参数')
  const app = await chatApp()
  return app!.pay({ ...parameters, signType: parameters.signType || 'MD5' }).catch(throwChatFailure)
}

/** The chat app's error has no message if the user has cancelled. */
function throwChatFailure(error: { code?: string }): never {
  throw error.code === 'CANCELLED' ? { errMsg: $t('cancel_payment', '取消支付') } : error
}

async function openPlatformProgram(id: string, path: string) {
  const app = await chatApp()
  if (!app) throw noChatAppText()
  await app.openMiniProgram({ id, path, type: 0 }).catch(throwChatFailure)
  throw paysElsewhere
}

async function payAtPP(payment: Payment) {
  try {
    const text = '没有PP支付平台微信支付相关的参数'
    const { pay_id } = await makeOrderWith<{ pay_id: string }>(payment, 'pay_id', text)
    await openPlatformProgram(
      uniEnvConfigParams.ppPayMiniAppId,
      `/external/payment/trade/create/index?pay_id=${pay_id}`,
    )
  } finally {
    // Get the code for the next payment. Show no error: the user would take it for one of this payment.
    chatSignInCode().then(
      (code) => (lastCode = code),
      () => {},
    )
  }
}

async function payAtJilinBank(payment: Payment) {
  const text = '没有吉林银行支付平台支付相关的参数'
  const { token } = await makeOrderWith<{ token: string }>(payment, 'token', text)
  await openPlatformProgram(uniEnvConfigParams.jilinBankMiniAppId, `pages/home/index?token=${token}`)
}

/** HitPay's checkout is a web page. */
async function payAtHitPay(payment: Payment) {
  const parameters = await makeOrderToCollect(payment).catch((reason) =>
    Promise.reject(reason || '获取HitPay支付参数失败'),
  )
  const { url } = (parameters ?? {}) as { url?: string }
  if (!url) throw $t('bt_error_code-10000', '操作失败')
  if (!(await openPage('/pages/to-link/to-link', { url }))) throw $t('network', '网络已断开')
  throw paysElsewhere
}

/** The server's code for cash, where the order itself records the payment. */
export const cash = 3

/** Makes the order, takes the money and returns the platform's result. Throws the reason if the user hasn't paid. */
type TakePayment = (payment: Payment) => Promise<unknown>

/** By the server's code for each platform. */
export const platforms: Partial<Record<number, TakePayment>> = {
  1: payInChatApp,
  [cash]: makeOrder,
  4: payAtPP,
  9: payAtHitPay,
  10: payInChatApp,
  11: payAtJilinBank,
}
