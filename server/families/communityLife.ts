import type { Handlers } from '../reply.ts'

// Repairs, complaints, announcements, votes, notes and offers.
export const communityLife: Handlers = {}
