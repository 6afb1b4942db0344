import type { Handlers } from '../reply.ts'

// Car parks, lanes, fees and coupons.
export const parking: Handlers = {}
