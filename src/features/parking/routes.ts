import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package1/pages/parkHelper/temporaryPayment': () => import('./pages/PlateEntry.vue'),
  '/sub-package/pages/payment/stop-payment': () => import('./pages/PlateEntry.vue'),
  '/sub-package1/pages/parkHelper/payByParkInfo': () => import('./pages/ParkingFee.vue'),
  '/mine/pages/parkHelper/payByParkInfo': () => import('./pages/OlderFee.vue'),
  '/sub-package1/pages/parkHelper/noCarInParkBusiness': () => import('./pages/NoRecord.vue'),
  '/sub-package1/pages/parkHelper/payLoading': () => import('./pages/LaneLanding.vue'),
  '/sub-package1/pages/parkHelper/unbrandedCarEntrance': () => import('./pages/NoPlate.vue'),
  '/sub-package1/pages/parkHelper/entranceSuccess': () => import('./pages/LaneDone.vue'),
  '/sub-package1/pages/parkHelper/noSupportCarBusiness': () => import('./pages/LaneRefused.vue'),
  '/park-helper/pages/index/details': () => import('./pages/CarParkDetails.vue'),
}
