import type { Handlers } from './reply.ts'
import { account } from './operations/account.ts'
import { monthlyCardHandlers } from './operations/monthlyCards.ts'
import { carParkOperation } from './operations/carParkOperation.ts'
import { charging } from './operations/charging.ts'
import { chargingOperation } from './operations/chargingOperation.ts'
import { communityLife } from './operations/communityLife.ts'
import { deviceInstallation } from './operations/deviceInstallation.ts'
import { deviceMaintenance } from './operations/deviceMaintenance.ts'
import { doors } from './operations/doors.ts'
import { feedback } from './operations/feedback.ts'
import { home } from './operations/home.ts'
import { households } from './operations/households.ts'
import { intercom } from './operations/intercom.ts'
import { cardsAndFingerprints } from './operations/cardsAndFingerprints.ts'
import { parking } from './operations/parking.ts'
import { payments } from './operations/payments.ts'
import { places } from './operations/places.ts'
import { platform } from './operations/platform.ts'
import { propertyServices } from './operations/propertyServices.ts'
import { propertyStaff } from './operations/propertyStaff.ts'
import { publicDoors } from './operations/publicDoors.ts'
import { venues } from './operations/venues.ts'
import { visitors } from './operations/visitors.ts'

/** All operations of the stand-in server, by path. */
export const handlers: Handlers = {
  ...platform,
  ...account,
  ...feedback,
  ...home,
  ...doors,
  ...publicDoors,
  ...places,
  ...households,
  ...cardsAndFingerprints,
  ...propertyStaff,
  ...propertyServices,
  ...intercom,
  ...visitors,
  ...payments,
  ...parking,
  ...monthlyCardHandlers,
  ...communityLife,
  ...carParkOperation,
  ...charging,
  ...chargingOperation,
  ...deviceMaintenance,
  ...deviceInstallation,
  ...venues,
}
