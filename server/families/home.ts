import type { Handlers } from '../reply.ts'

export const home: Handlers = {}
