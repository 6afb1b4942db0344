import type { Handlers } from '../reply.ts'

// Shared spaces, their bookings and orders, approvals, and guests who check in.
export const venues: Handlers = {}
