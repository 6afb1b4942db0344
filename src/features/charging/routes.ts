import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package/pages/convenient-charging/charge': () => import('./pages/ChargerPage.vue'),
  '/sub-package/pages/convenient-charging/charging': () => import('./pages/OrderPage.vue'),
  '/sub-package/pages/convenient-charging/succeeded': () => import('./pages/ChargeStarted.vue'),
  '/sub-package/pages/convenient-charging/failed': () => import('./pages/ChargeFailed.vue'),
  '/sub-package/pages/convenient-charging/chargingRecord': () => import('./pages/OwnOrders.vue'),
}
