import { orders } from '../orders.ts'
import type { Handlers } from '../reply.ts'

// Bills, pre-deposits, invoices and the membership.
export const payments: Handlers = {
  ...orders,
}
