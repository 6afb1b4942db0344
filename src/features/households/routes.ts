import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package/pages/select-community/select-community': () => import('./pages/SelectCommunity.vue'),
}
