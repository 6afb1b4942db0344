import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package1/pages/brake/brake': () => import('./pages/Lanes.vue'),
  '/sub-package1/pages/brake/brake-dev-details': () => import('./pages/GateConsole.vue'),
}
