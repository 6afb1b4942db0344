import { h, type Component } from 'vue'
import type { Pages } from '@/navigation'
import { pageOf, type Kind } from './cards'

type Module = { default: Component }

// Both kinds of cards use the same components: this tells them which kind to show.
const forKind = (kind: Kind, load: () => Promise<Module>) => async (): Promise<Module> => {
  const { default: page } = await load()
  return { default: () => h(page, { kind }) }
}

const pagesFor = (kind: Kind): Pages => ({
  [pageOf(kind, 'month-card-manage')]: forKind(kind, () => import('./pages/MyCards.vue')),
  [pageOf(kind, 'apply-month-card')]: forKind(kind, () => import('./pages/ApplyForCard.vue')),
  [pageOf(kind, 'month-card-audit')]: forKind(kind, () => import('./pages/RequestProgress.vue')),
  [pageOf(kind, 'card-postpone-status')]: forKind(kind, () => import('./pages/PayForCard.vue')),
  [pageOf(kind, 'month-card-info')]: forKind(kind, () => import('./pages/CardDetails.vue')),
  [pageOf(kind, 'month-card-postpone')]: forKind(kind, () => import('./pages/ExtendCard.vue')),
  [pageOf(kind, 'month-card-renew')]: forKind(kind, () => import('./pages/ExtendCardByNumber.vue')),
  [pageOf(kind, 'month-card-history')]: forKind(kind, () => import('./pages/CardHistory.vue')),
})

export const pages: Pages = {
  ...pagesFor('parking'),
  ...pagesFor('charging'),
  '/mine/pages/parkHelper/occupancy-order': () => import('./pages/ParkingCardOrders.vue'),
}
