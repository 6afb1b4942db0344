import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package/pages/login/login': () => import('./pages/SignIn.vue'),
}
