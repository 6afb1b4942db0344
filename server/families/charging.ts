import type { Handlers } from '../reply.ts'

// Stations, chargers, charging orders and the wallet that pays them.
export const charging: Handlers = {}
