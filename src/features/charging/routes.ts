import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/pages/convenient-charging/convenient-charging': () => import('./pages/RedirectToCharger.vue'),
  '/sub-package/pages/convenient-charging/charge': () => import('./pages/ChargerPage.vue'),
  '/sub-package/pages/convenient-charging/charging': () => import('./pages/OrderPage.vue'),
  '/sub-package/pages/convenient-charging/succeeded': () => import('./pages/ChargeStarted.vue'),
  '/sub-package/pages/convenient-charging/failed': () => import('./pages/ChargeFailed.vue'),
  '/sub-package/pages/convenient-charging/chargingRecord': () => import('./pages/OwnOrders.vue'),
  '/sub-package/pages/car-charging/index': () => import('./pages/TariffTable.vue'),
  '/sub-package/pages/convenient-charging/recharge': () => import('./pages/TopUp.vue'),
  '/sub-package/pages/convenient-charging/rechargeRecord': () => import('./pages/TopUps.vue'),
  '/sub-package/pages/convenient-charging/balanceDetails': () => import('./pages/Ledger.vue'),
  '/mine/pages/account-balance/account-balance': () => import('./pages/Balance.vue'),
  '/mine/pages/refund/refund': () => import('./pages/Refund.vue'),
  '/charging/pages/convenient-charging/index': () => import('./pages/StationMapPage.vue'),
  '/charging/pages/convenient-charging/charging-details': () => import('./pages/Stations.vue'),
  '/charging/pages/site-details': () => import('./pages/StationDetails.vue'),
  '/sub-package/pages/charge/coupon': () => import('./pages/OwnCoupons.vue'),
  '/mine/pages/charge-guide/charge-guide': () => import('./pages/Guide.vue'),
  '/mine/pages/voice/voice': () => import('./pages/InvoiceNote.vue'),
  '/mine/pages/contact-us/contact-us': () => import('./pages/Hotline.vue'),
}
