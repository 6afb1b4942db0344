import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package1/pages/vis/vis': () => import('./pages/Visitors.vue'),
  '/sub-package1/pages/vis/vis-address': () => import('./pages/VisitAddress.vue'),
  '/sub-package1/pages/vis-pwd/vis-pwd': () => import('./pages/VisitorPass.vue'),
}
