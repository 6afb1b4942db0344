// Every payment of the app: the community's platform is asked for, its notice on fees shown, the order made, and the
// platform takes the money.
import DOMPurify from 'dompurify'
import { $t } from '@/locale'
import {
  $showLoading,
  $showToast,
  markPage,
  openAddress,
  openPage,
  refreshTopPage,
  showModal,
  shownPage,
  topPage,
  writeAddress,
} from '@/navigation'
import { silence } from '@/platform/apps'
import { chatApp, chatSignInCode, type ChatOrder } from '@/platform/chatApp'
import { openMiniProgram } from '@/platform/miniProgram'
import { simulatesPhone } from '@/platform/shell'
import { $getUserInfo } from '@/records'
import { ask, isLost, notSignedIn } from '@/request'
import { uniEnvConfigParams } from '@/settings'

export interface FeeNotice {
  time: string
  location: string
  reminderPayInfo: string
  reminderPayInfoHtml: string
}

/** `pay` completes the request that it is given, and hands it to `beforePay`. */
export interface PayRequest {
  /** Whose platform takes the money. Without it `payPlat` decides. */
  communityId?: string | number
  payPlat?: number
  /** What orders send as `payType`. */
  supportPay?: number | string
  jsCode?: string
  /** Begun by the page and not by a tap: where the platform has no sheet of its own, the user is asked first. */
  isAutomatic?: boolean
  /** What is paid, where other pages or other choices may offer it too: one thing, or each of several. */
  subject?: string | string[]
  /** False once the user has left the page that pays. */
  isWanted?: () => boolean
  /** Called when the order stands and its money is asked for. */
  ordered?: () => void
  /** Makes the order and gives what the platform needs, or throws the reason as a text. See `orderCall`. */
  beforePay: (jsCode: string, payPlat: number, request: PayRequest) => Promise<unknown>
  /** Hears of the payment however late it ends: see `useResult`. Without it the user reads a word. */
  success?: (result: unknown) => unknown
  /** Without it the user is told why. */
  fail?: (failure: unknown) => unknown
  /** The way on where nobody knows whether the order stands or is paid. Without one, the page reads anew what is owed. */
  lost?: () => unknown
  /** Shows the community's notice in the page's own way. True goes on. */
  showPaymentFeeConfirm?: (notice: FeeNotice) => boolean | Promise<boolean>
}

/** Thrown by a `beforePay` after which there is nothing left to pay or to say. */
export const ended = Symbol('ended')

/** The words of a failure, whoever brought it. */
export function failureText(failure: unknown): string {
  if (typeof failure === 'string') return failure
  const { msg, message, errMsg } = (failure ?? {}) as Record<string, string | undefined>
  return msg || message || errMsg || ''
}

/** What may have been paid unheard. Who pays it again is asked first. */
const unheard = new Set<string>()

/**
 * Pays, which ends in one of three ways: `success`, `fail`, or unheard, when nobody can tell in time. The page then
 * reads anew what is owed before its button is free.
 */
export async function pay(request: PayRequest): Promise<undefined> {
  const page = topPage()
  const subjects = request.subject?.length ? [request.subject].flat() : [[page?.path, page?.query]]
  const paid = subjects.map((subject) => JSON.stringify([$getUserInfo()?.id, subject]))
  const mayBePaid = (one: string) => unheard.has(one)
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
  const content = paid.some(mayBePaid)
    ? '上一笔支付的结果未知，可能已经成功。请先核对，仍要继续支付？'
    : request.isAutomatic && request.payPlat === cash && '确认以现金支付？'
  if (content && !(await showModal({ title: $t('hint', '提示'), content, isFinal: true }))) return
  request.jsCode = lastCode
  const endLoading = $showLoading($t('loading', '加载中...'), true)
  const fresh = paid.filter((one) => !mayBePaid(one))
  fresh.forEach((one) => unheard.add(one))
  const ordered = new Promise<void>((resolve) => (request.ordered = resolve))
  const payment = channel(request)
  const ending = settle(request, payment).then((end) => {
    // One that isn't paid says nothing of the one before.
    const heard = end === 'paid' ? paid : end === 'unpaid' ? fresh : []
    heard.forEach((one) => unheard.delete(one))
    return end
  })
  // What comes before the order stands ends by itself, and so does what follows the payment.
  const yes = () => true
  const isHeard = await Promise.race([payment.then(yes, yes), ordered.then(silence)])
  const end = isHeard && (await ending)
  endLoading()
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
  if (request.success) await request.success(result)
  else $showToast($t('payment_success', '支付成功'))
  // Where what was owed still shows.
  await refreshTopPage()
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

/** Thrown where a program or page of the platform's own takes the money, which doesn't report back. */
const elsewhere = Symbol('elsewhere')

/** Nobody knows whether the server has made it. */
class LostOrder extends Error {}

/** Runs a payment and gives its result, or throws: `ended` where the user has been told. */
type Channel = (request: PayRequest) => Promise<unknown>

/** For platforms that are reached without a sign-in of their own. */
let lastCode = ''

async function signInCode() {
  try {
    return await chatSignInCode()
  } catch (error) {
    const reason = (await chatApp()) ? '微信授权登录失败' : $t('no_support', '暂不支持该功能')
    $showToast(failureText(error) || reason)
    throw ended
  }
}

async function order(request: PayRequest) {
  try {
    return await request.beforePay(request.jsCode!, request.payPlat!, request)
  } catch (reason) {
    // By now it may be paid, or cost something else.
    if (reason !== ended && !(reason instanceof LostOrder)) void refreshTopPage()
    throw reason
  }
}

/** An order that waits for its money. Who has gone back meanwhile orders nothing, or isn't asked for the money. */
async function openOrder(request: PayRequest) {
  if (!request.isWanted!()) throw ended
  const parameters = await order(request)
  if (shownPage()?.isCall) {
    // The platform's app would cover a call that has come in. The question waits for its end.
    if (!(await showModal({ title: $t('hint', '提示'), content: '继续支付？' }))) throw ended
  }
  if (!request.isWanted!()) throw ended
  request.ordered!()
  return parameters
}

/** The order's parameters, which must hold `needed`; else the user reads the reason, or `text`. */
async function orderWith<Parameters>(request: PayRequest, needed: keyof Parameters, text: string) {
  let reason: unknown
  try {
    const parameters = (await openOrder(request)) as Parameters | undefined
    if (parameters?.[needed]) return parameters
  } catch (error) {
    if (error instanceof LostOrder && request.lost) throw error
    reason = error
  }
  if (reason !== ended) $showToast(failureText(reason) || text)
  throw ended
}

async function payInChatApp(request: PayRequest) {
  request.jsCode = await signInCode()
  const parameters = await orderWith<ChatOrder>(request, 'paySign', '没有微信支付相关的参数')
  const app = await chatApp()
  return app!.pay({ ...parameters, signType: parameters.signType || 'MD5' }).catch(fromChatApp)
}

/** What the chat app fails with has no words where the user has changed their mind. */
function fromChatApp(error: { code?: string }): never {
  throw error.code === 'CANCELLED' ? { errMsg: $t('cancel_payment', '取消支付') } : error
}

async function openProgram(id: string, path: string) {
  const app = await chatApp()
  if (!app) throw $t('no_support', '暂不支持该功能')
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
    // For the next payment. This one goes on without it, and a word on its failure would be taken for this one's.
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

/** Its checkout is a web page. */
async function payAtHitPay(request: PayRequest) {
  const opened = openOrder(request).catch((reason) => Promise.reject(reason || '获取HitPay支付参数失败'))
  const { url } = ((await opened) ?? {}) as { url?: string }
  if (!url) throw $t('bt_error_code-10000', '操作失败')
  if (!(await openPage('/pages/to-link/to-link', { url }))) throw $t('network', '网络已断开')
  throw elsewhere
}

/** Here the order itself is the record of the payment. */
const cash = 3

/** By the code that the server gives each platform. */
const channels: Partial<Record<number, Channel>> = {
  1: payInChatApp,
  [cash]: order,
  4: payAtPP,
  9: payAtHitPay,
  10: payInChatApp,
  11: payAtJilinBank,
}

interface OrderOptions<Order> {
  /** "POST" when not given. */
  method?: string
  header?: Record<string, string>
  /** What the user reads when no answer comes. */
  lost?: string
  /** Learns of the order as soon as it stands. Throws `ended` where there is nothing to pay. */
  made?: (order: Order) => void
}

/** The `beforePay` of a purchase: the server makes the order from these fields and tells how it is paid. */
export const orderCall =
  <Order extends { payParam?: unknown }>(
    path: string,
    fields: Record<string, unknown>,
    { method = 'POST', header, lost, made }: OrderOptions<Order> = {},
  ) =>
  async (jsCode: string, payPlat: number) => {
    const { code, msg, data } = await ask<Order>(
      path,
      // Fields that came by a link don't decide who takes the money.
      { ...fields, payPlat, jsCode },
      { method, header, isShowLoading: false, hasCallback: true },
    )
    if (code === 0) {
      made?.(data)
      return data?.payParam
    }
    if (isLost(code)) throw new LostOrder(lost || msg)
    throw code === notSignedIn ? ended : msg
  }

/**
 * Hands a purchase to the companion mini-program, whose page of the same path pays it at once. It isn't encoded:
 * the page there reads it so.
 */
export async function handOver(
  path: string,
  key: 'item' | 'payInfo',
  purchase: Record<string, unknown>,
  more: Record<string, string | number> = {},
): Promise<undefined> {
  if (simulatesPhone) {
    const shown = 'accessToken' in purchase ? { ...purchase, accessToken: '***' } : purchase
    const opens = await showModal({
      title: '在小程序中支付',
      content: `${path}\n${JSON.stringify(shown, null, 1)}`,
      confirmText: '打开',
    })
    if (opens) await openAddress(writeAddress(path, { [key]: purchase, ...more }))
    return
  }
  const query = Object.entries({ [key]: JSON.stringify(purchase), ...more }).map((pair) => pair.join('='))
  const opening = openMiniProgram(`${path}?${query.join('&')}`, uniEnvConfigParams.launchMiniProgramType)
  if ((await Promise.race([opening, silence()])) === false) $showToast($t('no_support', '暂不支持该功能'))
}
