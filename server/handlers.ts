import type { Handlers } from './reply.ts'
import { account } from './operations/account.ts'
import { approvalProcesses } from './operations/approvalProcesses.ts'
import { cardsAndFingerprints } from './operations/cardsAndFingerprints.ts'
import { carParkOperation } from './operations/carParkOperation.ts'
import { charging } from './operations/charging.ts'
import { chargingSiteManagement } from './operations/chargingSiteManagement.ts'
import { communityLife } from './operations/communityLife.ts'
import { deviceInstallation } from './operations/deviceInstallation.ts'
import { deviceMaintenance } from './operations/deviceMaintenance.ts'
import { doors } from './operations/doors.ts'
import { feedback } from './operations/feedback.ts'
import { guestCheckIn } from './operations/guestCheckIn.ts'
import { home } from './operations/home.ts'
import { households } from './operations/households.ts'
import { intercom } from './operations/intercom.ts'
import { invoices } from './operations/invoices.ts'
import { monthlyCardHandlers } from './operations/monthlyCards.ts'
import { paidMembership } from './operations/paidMembership.ts'
import { parking } from './operations/parking.ts'
import { payments } from './operations/payments.ts'
import { places } from './operations/places.ts'
import { platform } from './operations/platform.ts'
import { preDeposits } from './operations/preDeposits.ts'
import { privateChargers } from './operations/privateChargers.ts'
import { propertyServices } from './operations/propertyServices.ts'
import { propertyStaff } from './operations/propertyStaff.ts'
import { publicDoors } from './operations/publicDoors.ts'
import { reservations } from './operations/reservations.ts'
import { venues } from './operations/venues.ts'
import { visitors } from './operations/visitors.ts'
import { orders } from './orders.ts'

/** All operations of the stand-in server, by path. */
export const handlers: Handlers = {
  ...account,
  ...approvalProcesses,
  ...cardsAndFingerprints,
  ...carParkOperation,
  ...charging,
  ...chargingSiteManagement,
  ...communityLife,
  ...deviceInstallation,
  ...deviceMaintenance,
  ...doors,
  ...feedback,
  ...guestCheckIn,
  ...home,
  ...households,
  ...intercom,
  ...invoices,
  ...monthlyCardHandlers,
  ...orders,
  ...paidMembership,
  ...parking,
  ...payments,
  ...places,
  ...platform,
  ...preDeposits,
  ...privateChargers,
  ...propertyServices,
  ...propertyStaff,
  ...publicDoors,
  ...reservations,
  ...venues,
  ...visitors,
}
