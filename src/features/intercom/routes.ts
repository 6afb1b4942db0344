import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package/pages/room/room': () => import('./pages/IncomingCall.vue'),
}
