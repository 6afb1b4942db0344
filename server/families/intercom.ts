import type { Handlers } from '../reply.ts'

// Calls from door stations, cameras and alarms.
export const intercom: Handlers = {}
