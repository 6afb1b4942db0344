import type { Handlers } from '../reply.ts'

// Reservations, and what those who run charging sites look after.
export const chargingOperation: Handlers = {}
