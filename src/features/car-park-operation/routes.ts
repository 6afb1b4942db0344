import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package1/pages/brake/brake': () => import('./pages/Lanes.vue'),
  '/sub-package1/pages/brake/brake-dev-details': () => import('./pages/GateConsole.vue'),
  '/sub-package1/pages/brake/brake-manual-entry-out': () => import('./pages/ManualPassage.vue'),
  '/sub-package1/pages/brake/brake-correct-license-plate': () => import('./pages/CorrectPlate.vue'),
  '/sub-package1/pages/brake/brake-record-detail': () => import('./pages/EventDetails.vue'),
  '/sub-package1/pages/brake/brake-record': () => import('./pages/SampleEvent.vue'),
  '/sub-package1/pages/parkHelper/carIn': () => import('./pages/CarsInside.vue'),
  '/sub-package1/pages/parkHelper/manageMent': () => import('./pages/Orders.vue'),
  '/sub-package1/pages/parkHelper/listManagement': () => import('./pages/PlateRosters.vue'),
  '/sub-package1/pages/parkHelper/newListModal': () => import('./pages/EditPlateRoster.vue'),
  '/sub-package1/pages/parkHelper/monthCarManagement': () => import('./pages/ParkCards.vue'),
  '/sub-package1/pages/parkHelper/addMonthCard': () => import('./pages/IssueCard.vue'),
  '/sub-package1/pages/parkHelper/month-card-postpone': () => import('./pages/ExtendParkCard.vue'),
  '/sub-package1/pages/parkHelper/parkHelper': () => import('./pages/Dashboard.vue'),
  '/sub-package1/pages/parkHelper/financial': () => import('./pages/Finance.vue'),
  '/community/pages/opening-record/opening-record': () => import('./pages/EntryRecords.vue'),
}
