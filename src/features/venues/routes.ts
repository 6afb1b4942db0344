import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/om-site/pages/space-list/space-list': () => import('./pages/Venues.vue'),
  '/om-site/pages/space-info/space-info': () => import('./pages/BookVenue.vue'),
}
