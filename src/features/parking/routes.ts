import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package1/pages/parkHelper/temporaryPayment': () => import('./pages/PlateEntry.vue'),
  '/sub-package/pages/payment/stop-payment': () => import('./pages/PlateEntry.vue'),
  '/sub-package1/pages/parkHelper/payByParkInfo': () => import('./pages/ParkingFee.vue'),
  '/mine/pages/parkHelper/payByParkInfo': () => import('./pages/SimpleParkingFee.vue'),
  '/sub-package1/pages/parkHelper/noCarInParkBusiness': () => import('./pages/NoRecord.vue'),
  '/sub-package1/pages/parkHelper/payLoading': () => import('./pages/LaneLanding.vue'),
  '/sub-package1/pages/parkHelper/unbrandedCarEntrance': () => import('./pages/NoPlate.vue'),
  '/sub-package1/pages/parkHelper/entranceSuccess': () => import('./pages/NoPlateSuccess.vue'),
  '/sub-package1/pages/parkHelper/noSupportCarBusiness': () => import('./pages/NoPlateRefused.vue'),
  '/park-helper/pages/index/details': () => import('./pages/CarParkDetails.vue'),
  '/sub-package1/pages/merchant/merchant': () => import('./pages/MerchantMenu.vue'),
  '/sub-package1/pages/discount-template/discount-template': () => import('./pages/CouponTemplates.vue'),
  '/sub-package1/pages/discount-code/discount-code': () => import('./pages/CouponCode.vue'),
  '/sub-package1/pages/discount-coupon/discount-coupon': () => import('./pages/IssuedCoupons.vue'),
}
