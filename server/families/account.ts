import type { Handlers } from '../reply.ts'

export const account: Handlers = {}
