import type { Handlers } from '../reply.ts'
import { privatePiles } from './privatePiles.ts'
import { reservations } from './reservations.ts'
import { siteOffice } from './siteOffice.ts'

// Reservations, and what those who run charging sites look after.
export const chargingOperation: Handlers = { ...siteOffice, ...privatePiles, ...reservations }
