import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package/pages/convenient-charging/chargingRecord': () => import('./pages/OwnOrders.vue'),
}
