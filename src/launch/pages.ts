import SignIn from '@/features/account/pages/SignIn.vue'
import type { Pages } from '@/navigation'

/** The pages that the app can start with. The first that a new phone shows comes with the app itself. */
export const firstPages: Pages = {
  '/pages/main/main': () => import('@/features/home/pages/MainPage.vue'),
  '/sub-package/pages/login/login': async () => ({ default: SignIn }),
}

export const otherPages = async () => (await import('./otherPages')).pages
