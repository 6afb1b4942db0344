import type { Handlers } from '../reply.ts'

// Joining a home, its people, faces and keys.
export const households: Handlers = {}
