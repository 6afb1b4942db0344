import type { Handlers } from '../reply.ts'

// Lanes and gates, orders, rosters and the cards of a car park, for those who run it.
export const carParkOperation: Handlers = {}
