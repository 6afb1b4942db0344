// The order of a payment: who asks for it, what the server makes of it, and what it holds for the platform.
import { $t } from '@/locale'
import { $showToast, refreshTopPage, showModal, shownPage } from '@/navigation'
import { ask, isLost, notSignedIn } from '@/request'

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
  /** The app no longer says that it waits. */
  endLoading?: () => void
  /** Called when the order stands and its money is asked for. */
  ordered?: () => void
  /** Called with what else is paid by it, where only the order tells: other pages may offer that. */
  alsoPays?: (subject: string) => void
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

/** Nobody knows whether the server has made it. */
export class LostOrder extends Error {}

/** Made, and no more: for cash it is the record of the payment. */
export async function order(request: PayRequest) {
  try {
    return await request.beforePay(request.jsCode!, request.payPlat!, request)
  } catch (reason) {
    // By now it may be paid, or cost something else.
    if (reason !== ended && !(reason instanceof LostOrder)) void refreshTopPage()
    throw reason
  }
}

/** An order that waits for its money. Who has gone back meanwhile orders nothing, or isn't asked for the money. */
export async function openOrder(request: PayRequest) {
  if (!request.isWanted!()) throw ended
  const parameters = await order(request).catch(async (reason) => {
    // No money follows, but the order may stand, and one that costs nothing is settled with it.
    if (reason instanceof LostOrder && !request.lost) await refreshTopPage()
    throw reason
  })
  // What costs nothing is settled with its order, and leaves nothing for the platform.
  if (!parameters) void refreshTopPage()
  if (shownPage()?.isCall) {
    // The platform's app would cover a call that has come in. The question waits for its end.
    request.endLoading!()
    if (!(await showModal({ title: $t('hint', '提示'), content: '继续支付？' }))) throw ended
  }
  if (!request.isWanted!()) throw ended
  request.ordered!()
  return parameters
}

/** The order's parameters, which must hold `needed`; else the user reads the reason, or `text`. */
export async function orderWith<Parameters>(request: PayRequest, needed: keyof Parameters, text: string) {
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

interface OrderOptions<Order> {
  /** "POST" when not given. */
  method?: string
  header?: Record<string, string>
  /** What the user reads when no answer comes. */
  lost?: string
  /** Learns of the order as soon as it stands. Throws `ended` where there is nothing to pay. */
  made?: (order: Order) => void
}

/**
 * The `beforePay` of a purchase: the server makes the order from these fields and tells how it is paid. Among them are
 * its codes for what is paid (`payScene`: 1 parking, 4 a monthly card, 6 bills, 7 a pre-deposit, 11 charging, 14 the
 * membership), where (`payMode`: see `$getPayChargeStatusObj`) and by what means (`payType`: see `$getPayTypeObj`).
 */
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
