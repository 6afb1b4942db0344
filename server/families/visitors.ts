import type { Handlers } from '../reply.ts'

// Visitors: invitations, requests and passes.
export const visitors: Handlers = {}
