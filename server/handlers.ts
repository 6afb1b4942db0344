import type { Handlers } from './reply.ts'
import { account } from './families/account.ts'
import { cards } from './families/cards.ts'
import { carParkOperation } from './families/carParkOperation.ts'
import { charging } from './families/charging.ts'
import { chargingOperation } from './families/chargingOperation.ts'
import { communityLife } from './families/communityLife.ts'
import { deviceInstallation } from './families/deviceInstallation.ts'
import { deviceMaintenance } from './families/deviceMaintenance.ts'
import { doorPages } from './families/doorPages.ts'
import { doors } from './families/doors.ts'
import { feedback } from './families/feedback.ts'
import { home } from './families/home.ts'
import { households } from './families/households.ts'
import { intercom } from './families/intercom.ts'
import { keys } from './families/keys.ts'
import { parking } from './families/parking.ts'
import { payments } from './families/payments.ts'
import { places } from './families/places.ts'
import { platform } from './families/platform.ts'
import { propertyServices } from './families/propertyServices.ts'
import { propertyStaff } from './families/propertyStaff.ts'
import { publicDoors } from './families/publicDoors.ts'
import { venues } from './families/venues.ts'
import { visitors } from './families/visitors.ts'

/** All operations of the stand-in server, by path. */
export const handlers: Handlers = {
  ...platform,
  ...account,
  ...feedback,
  ...home,
  ...doors,
  ...doorPages,
  ...publicDoors,
  ...places,
  ...households,
  ...keys,
  ...propertyStaff,
  ...propertyServices,
  ...intercom,
  ...visitors,
  ...payments,
  ...parking,
  ...cards,
  ...communityLife,
  ...carParkOperation,
  ...charging,
  ...chargingOperation,
  ...deviceMaintenance,
  ...deviceInstallation,
  ...venues,
}
