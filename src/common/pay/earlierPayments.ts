// Remembers payments, so that the app asks before the user pays for the same thing again. It asks in two cases:
//
// - The result of an earlier payment is unknown. After a day, the app no longer asks.
// - An earlier payment succeeded less than 30 seconds ago, so the server may still show the thing as owed. This doesn't
//   concern payments without a `paidItemId`, such as top-ups: users may repeat them at once.
//
// Payments are stored because the phone may end the app while the user pays in another one.
import { readStored, store } from '@/platform/storage'

interface StoredPayment {
  /** The payer and what they paid for. */
  subject: string
  /** The start time in ms, which also identifies the payment. */
  begun: number
  until: number
}

const day = 24 * 3600_000
/** The server may learn of a payment this much later than the phone, in ms. */
const serverDelay = 30_000

const readPayments = () =>
  (readStored<StoredPayment[]>('unheardPayments') ?? []).filter(({ until }) => Date.now() < until)
const storePayments = (payments: StoredPayment[]) => store('unheardPayments', payments)

export const mayBePaid = (paidItemKeys: string[]) =>
  readPayments().some(({ subject }) => paidItemKeys.includes(subject))

/** A payment for these items. `remember` stores it until its result is known, but for a day at most. */
export function newPayment(paidItemKeys: string[]) {
  const begun = Date.now()
  const add = (subject: string, time = day) =>
    storePayments([...readPayments(), { subject, begun, until: Date.now() + time }])
  return {
    remember: () => paidItemKeys.forEach((key) => add(key)),
    addPaidItemKey(key: string) {
      paidItemKeys.push(key)
      add(key)
    },
    /** Forgets only this payment: another one for the same item may still succeed. */
    markUnpaid: () => storePayments(readPayments().filter((payment) => payment.begun !== begun)),
    markPaid(isPaidOnce: boolean) {
      storePayments(readPayments().filter(({ subject }) => !paidItemKeys.includes(subject)))
      if (isPaidOnce) paidItemKeys.forEach((key) => add(key, serverDelay))
    },
  }
}
