import type { Handlers } from '../reply.ts'

export const doors: Handlers = {}
