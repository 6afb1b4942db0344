import type { Handlers } from '../reply.ts'
import { privatePiles } from './privatePiles.ts'
import { reservations } from './reservations.ts'
import { siteOffice } from './siteOffice.ts'

// Reservations of chargers, and the management of charging sites.
export const chargingOperation: Handlers = { ...siteOffice, ...privatePiles, ...reservations }
