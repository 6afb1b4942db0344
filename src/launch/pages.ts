import SignIn from '@/features/account/pages/SignIn.vue'
import type { Pages } from '@/navigation'

/** The pages that the app can start with. A new phone first shows the sign-in page, so the main script contains it. */
export const firstPages: Pages = {
  '/pages/main/main': () => import('@/features/home/pages/MainPage.vue'),
  '/sub-package/pages/login/login': async () => ({ default: SignIn }),
}

export const otherPages = async () => (await import('./otherPages')).pages
