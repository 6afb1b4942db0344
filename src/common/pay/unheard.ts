// What may have been paid though nobody has heard of it. Who pays it again is asked first, also where the phone has
// ended the app while another one took the money.
import { readStored, store } from '@/platform/storage'

interface Payment {
  subject: string
  /** When it began, which also tells it from others. */
  begun: number
  until: number
}

const day = 24 * 3600_000
/** So long after the phone may the server hear of a payment, in ms. What has been paid shows as owed until then. */
const serverDelay = 30_000

const kept = () =>
  (readStored<Payment[]>('unheardPayments') ?? []).filter(
    // The phone may have set its clock back.
    ({ begun, until }) => Date.now() < until && Date.now() > begun - day,
  )
const keep = (payments: Payment[]) => store('unheardPayments', payments)

export const mayBePaid = (subjects: string[]) => kept().some(({ subject }) => subjects.includes(subject))

/** Remembers a payment of these from now on, until it is known how it has ended. */
export function rememberPayment(subjects: string[]) {
  const begun = Date.now()
  const hold = (subject: string, time = day) =>
    keep([...kept(), { subject, begun, until: Date.now() + time }])
  subjects.forEach((subject) => hold(subject))
  return {
    alsoPays(subject: string) {
      subjects.push(subject)
      hold(subject)
    },
    /** Says nothing of other payments of the same. */
    isUnpaid: () => keep(kept().filter((payment) => payment.begun !== begun)),
    isPaid(isPaidOnce: boolean) {
      keep(kept().filter(({ subject }) => !subjects.includes(subject)))
      if (isPaidOnce) subjects.forEach((subject) => hold(subject, serverDelay))
    },
  }
}
