// What a page passes to `pay`, and how the server makes the order.
import { request, isAnswerLost, notSignedIn } from '@/request'

export interface FeeNotice {
  time: string
  location: string
  reminderPayInfo: string
  reminderPayInfoHtml: string
}

export interface PayRequest {
  /** The community whose payment platform takes the money. Without it, `payPlat` names the platform. */
  communityId?: string | number
  payPlat?: number
  /** The page starts the payment without a tap, so the user is asked before paying in cash. */
  isAutomatic?: boolean
  /**
   * Identifies what is paid if that happens only once, so that the app asks before the user pays for it again on any
   * page: see `earlierPayments.ts`. By default it is the page's path.
   */
  paidItemId?: string | string[]
  /** Makes the order and returns what the platform needs, or throws the reason as a text. See `orderFrom`. */
  beforePay: (jsCode: string, payPlat: number, request: PayRequest) => Promise<unknown>
  /** Called however late the payment succeeds: see `useResult`. By default a toast reports it. */
  success?: (result: unknown) => unknown
  /** By default a toast shows the reason. */
  fail?: (failure: unknown) => unknown
  /** Called if nobody knows whether the order was made or paid. By default the page reloads what is owed. */
  onUnknownResult?: () => unknown
  /** Shows the community's fee notice in the page's own way. Returns true to go on. */
  showPaymentFeeConfirm?: (notice: FeeNotice) => boolean | Promise<boolean>

  // `pay` sets the following fields for `beforePay`, and replaces `payPlat` with the community's.

  /** The order's `payType`. */
  supportPay?: number | string
  jsCode?: string
  /** Adds a `paidItemId` that is known only once the order is made. */
  addPaidItemId?: (paidItemId: string) => void
}

/** Thrown to end a payment without a message: nothing is left to pay, or the user already knows the reason. */
export const silentEnd = Symbol('silentEnd')

/** The server's answer got lost: the order may or may not have been made. */
export class UnknownResultError extends Error {}

/** The message of a failure from the server, a plug-in or the app itself. */
export function failureText(failure: unknown): string {
  if (typeof failure === 'string') return failure
  const { msg, message, errMsg } = (failure ?? {}) as Record<string, string | undefined>
  return msg || message || errMsg || ''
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
export const orderFrom =
  <Order extends { payParam?: unknown }>(
    path: string,
    fields: Record<string, unknown>,
    { method = 'POST', header, noAnswerText, onOrdered }: OrderOptions<Order> = {},
  ) =>
  async (jsCode: string, payPlat: number) => {
    const { code, msg, data } = await request<Order>(
      path,
      // `payPlat` comes last: fields taken from a link must not choose who gets the money.
      { ...fields, payPlat, jsCode },
      { method, header, isShowLoading: false, hasCallback: true },
    )
    if (code === 0) {
      onOrdered?.(data)
      return data?.payParam
    }
    if (isAnswerLost(code)) throw new UnknownResultError(noAnswerText || msg)
    throw code === notSignedIn ? silentEnd : msg
  }
