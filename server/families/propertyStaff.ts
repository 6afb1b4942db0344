import type { Handlers } from '../reply.ts'

// What property staff do about residents, rooms and faces.
export const propertyStaff: Handlers = {}
