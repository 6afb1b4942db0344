import type { Pages } from '@/navigation'

/** The pages that the app can start with: a phone loads one of them and nothing of the others. */
export const firstPages: Pages = {
  '/pages/main/main': () => import('@/features/home/pages/MainPage.vue'),
  '/sub-package/pages/login/login': () => import('@/features/account/pages/SignIn.vue'),
}

export const otherPages = async () => (await import('./otherPages')).pages
