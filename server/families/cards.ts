import type { Handlers } from '../reply.ts'

// Monthly cards for parking and for charging.
export const cards: Handlers = {}
