import type { Handlers } from '../reply.ts'

// Door devices, for those who install and look after them.
export const deviceMaintenance: Handlers = {}
