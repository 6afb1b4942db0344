// The order of a payment: what a page requests, and what the payment platform gets.
import { $t } from '@/locale'
import { $showToast, refreshTopPage, showModal, shownPage } from '@/navigation'
import { ask, isLost, notSignedIn } from '@/request'

export interface FeeNotice {
  time: string
  location: string
  reminderPayInfo: string
  reminderPayInfoHtml: string
}

/** What a page passes to `pay`, which fills in the missing fields and passes it on to `beforePay`. */
export interface PayRequest {
  /** The community whose payment platform takes the money. Without it, `payPlat` names the platform. */
  communityId?: string | number
  payPlat?: number
  /** The order's `payType`. */
  supportPay?: number | string
  jsCode?: string
  /** The page starts the payment without a tap, so the user is asked before paying in cash. */
  isAutomatic?: boolean
  /** Identifies what is paid, if other pages or choices offer it too. By default it is the page's path. */
  subject?: string | string[]
  /** False once the user has left the page that pays. */
  isWanted?: () => boolean
  /** Hides the loading indicator. */
  endLoading?: () => void
  /** Called when the order is made, before the platform asks for the money. */
  ordered?: () => void
  /** Adds a `subject` that is known only once the order is made. */
  alsoPays?: (subject: string) => void
  /** Makes the order and returns what the platform needs, or throws the reason as a text. See `orderCall`. */
  beforePay: (jsCode: string, payPlat: number, request: PayRequest) => Promise<unknown>
  /** Called however late the payment succeeds: see `useResult`. By default a toast reports it. */
  success?: (result: unknown) => unknown
  /** By default a toast shows the reason. */
  fail?: (failure: unknown) => unknown
  /** Called if nobody knows whether the order was made or paid. By default the page reloads what is owed. */
  onUnknownResult?: () => unknown
  /** Shows the community's fee notice in the page's own way. Returns true to go on. */
  showPaymentFeeConfirm?: (notice: FeeNotice) => boolean | Promise<boolean>
}

/** Thrown to end a payment without a message: nothing is left to pay, or the user already knows the reason. */
export const silentEnd = Symbol('silentEnd')

/** The message of a failure from the server, a plug-in or the app itself. */
export function failureText(failure: unknown): string {
  if (typeof failure === 'string') return failure
  const { msg, message, errMsg } = (failure ?? {}) as Record<string, string | undefined>
  return msg || message || errMsg || ''
}

/** The server's answer got lost: the order may or may not have been made. */
export class LostOrder extends Error {}

/** Only makes the order, which for cash is the whole payment. */
export async function order(request: PayRequest) {
  try {
    return await request.beforePay(request.jsCode!, request.payPlat!, request)
  } catch (reason) {
    // The server refused the order: the bill may be paid by now, or its amount may have changed.
    if (reason !== silentEnd && !(reason instanceof LostOrder)) void refreshTopPage()
    throw reason
  }
}

/** Makes an order for a platform to collect. Ends the payment if the user leaves the page before or meanwhile. */
export async function openOrder(request: PayRequest) {
  if (!request.isWanted!()) throw silentEnd
  const parameters = await order(request).catch(async (reason) => {
    // The order may have been made, and if it costs nothing, it is settled.
    if (reason instanceof LostOrder && !request.onUnknownResult) await refreshTopPage()
    throw reason
  })
  // Without parameters there is nothing to collect: the order cost nothing and is settled.
  if (!parameters) void refreshTopPage()
  if (shownPage()?.isCall) {
    // The platform's app would cover the incoming call. This question shows once the call has ended.
    request.endLoading!()
    if (!(await showModal({ title: $t('hint', '提示'), content: '继续支付？' }))) throw silentEnd
  }
  if (!request.isWanted!()) throw silentEnd
  request.ordered!()
  return parameters
}

/** Returns the order's parameters. If `needed` is missing, shows the reason, or `text`, and ends the payment. */
export async function orderWith<Parameters>(request: PayRequest, needed: keyof Parameters, text: string) {
  let reason: unknown
  try {
    const parameters = (await openOrder(request)) as Parameters | undefined
    if (parameters?.[needed]) return parameters
  } catch (error) {
    if (error instanceof LostOrder && request.onUnknownResult) throw error
    reason = error
  }
  if (reason !== silentEnd) $showToast(failureText(reason) || text)
  throw silentEnd
}

interface OrderOptions<Order> {
  /** "POST" by default. */
  method?: string
  header?: Record<string, string>
  /** Shown to the user if the server doesn't answer. */
  noAnswerText?: string
  /** Called as soon as the order is made. Throws `silentEnd` if there is nothing to pay. */
  onOrdered?: (order: Order) => void
}

/**
 * Creates a `beforePay` that orders from the server with these fields. Some of them hold the server's codes:
 * `payScene` is what is paid (1 parking, 4 monthly card, 6 bills, 7 pre-deposit, 11 charging, 14 membership), `payMode`
 * is where (see `$getPayChargeStatusObj`), and `payType` is how (see `$getPayTypeObj`).
 */
export const orderCall =
  <Order extends { payParam?: unknown }>(
    path: string,
    fields: Record<string, unknown>,
    { method = 'POST', header, noAnswerText, onOrdered }: OrderOptions<Order> = {},
  ) =>
  async (jsCode: string, payPlat: number) => {
    const { code, msg, data } = await ask<Order>(
      path,
      // `payPlat` comes last: fields taken from a link must not choose who gets the money.
      { ...fields, payPlat, jsCode },
      { method, header, isShowLoading: false, hasCallback: true },
    )
    if (code === 0) {
      onOrdered?.(data)
      return data?.payParam
    }
    if (isLost(code)) throw new LostOrder(noAnswerText || msg)
    throw code === notSignedIn ? silentEnd : msg
  }
