import type { Handlers } from '../reply.ts'
import { privateChargers } from './privateChargers.ts'
import { reservations } from './reservations.ts'
import { chargingSiteManagement } from './chargingSiteManagement.ts'

// Reservations of chargers, and the management of charging sites.
export const chargingOperation: Handlers = { ...chargingSiteManagement, ...privateChargers, ...reservations }
