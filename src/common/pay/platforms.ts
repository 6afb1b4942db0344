// The payment platforms: what each one needs from the order, and where the user pays.
import { $t } from '@/locale'
import { $showToast, openPage } from '@/navigation'
import { chatApp, chatSignInCode, type ChatOrder } from '@/platform/chatApp'
import { inShell } from '@/platform/shell'
import { uniEnvConfigParams } from '@/settings'
import { failureText, openOrder, order, orderWith, silentEnd, type PayRequest } from './order'

/** Thrown if the user pays in the platform's own mini-program or web page, which doesn't report the result. */
export const elsewhere = Symbol('elsewhere')

/** Runs a payment and returns its result. Throws `silentEnd` if the user already knows why it failed. */
type Channel = (request: PayRequest) => Promise<unknown>

/** The last sign-in code, for platforms that don't request a new one. */
let lastCode = ''
export const heldCode = () => lastCode

/** The text for when the phone can't reach the chat app; a browser never can. */
export const outOfReach = () =>
  inShell ? $t('no_support', '暂不支持该功能') : $t('goto_app_use', '请前往APP使用此功能')

async function signInCode() {
  try {
    return await chatSignInCode()
  } catch (error) {
    const reason = (await chatApp()) ? '微信授权登录失败' : outOfReach()
    $showToast(failureText(error) || reason)
    throw silentEnd
  }
}

async function payInChatApp(request: PayRequest) {
  request.jsCode = await signInCode()
  const parameters = await orderWith<ChatOrder>(request, 'paySign', '没有微信支付相关的参数')
  const app = await chatApp()
  return app!.pay({ ...parameters, signType: parameters.signType || 'MD5' }).catch(fromChatApp)
}

/** The chat app's error has no message if the user has cancelled. */
function fromChatApp(error: { code?: string }): never {
  throw error.code === 'CANCELLED' ? { errMsg: $t('cancel_payment', '取消支付') } : error
}

async function openProgram(id: string, path: string) {
  const app = await chatApp()
  if (!app) throw outOfReach()
  await app.openMiniProgram({ id, path, type: 0 }).catch(fromChatApp)
  throw elsewhere
}

async function payAtPP(request: PayRequest) {
  try {
    const { pay_id } = await orderWith<{ pay_id: string }>(
      request,
      'pay_id',
      '没有PP支付平台微信支付相关的参数',
    )
    await openProgram(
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

async function payAtJilinBank(request: PayRequest) {
  const text = '没有吉林银行支付平台支付相关的参数'
  const { token } = await orderWith<{ token: string }>(request, 'token', text)
  await openProgram(uniEnvConfigParams.jilinBankMiniAppId, `pages/home/index?token=${token}`)
}

/** HitPay's checkout is a web page. */
async function payAtHitPay(request: PayRequest) {
  const opened = openOrder(request).catch((reason) => Promise.reject(reason || '获取HitPay支付参数失败'))
  const { url } = ((await opened) ?? {}) as { url?: string }
  if (!url) throw $t('bt_error_code-10000', '操作失败')
  if (!(await openPage('/pages/to-link/to-link', { url }))) throw $t('network', '网络已断开')
  throw elsewhere
}

/** The server's code for cash, where the order itself records the payment. */
export const cash = 3

/** By the server's code for each platform. */
export const channels: Partial<Record<number, Channel>> = {
  1: payInChatApp,
  [cash]: order,
  4: payAtPP,
  9: payAtHitPay,
  10: payInChatApp,
  11: payAtJilinBank,
}
