import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/pages/main/main': () => import('./pages/MainPage.vue'),
  '/pages/openDoor/openDoor': () => import('./pages/OneKeyEntry.vue'),
  '/sub-package/pages/middle-page/middle-page': () => import('./pages/MiddlePage.vue'),
  '/sub-package/pages/mine/check-version': () => import('./pages/CheckVersion.vue'),
  '/sub-package/pages/home/home': () => import('./pages/SmartHome.vue'),
  '/sub-package/pages/home/apply-scenario': () => import('./pages/ApplyScenario.vue'),
  '/sub-package1/pages/mine/notification-settings': () => import('./pages/NotificationSettings.vue'),
  '/sub-package1/pages/status-prompt/no-community': () => import('./pages/NoCommunity.vue'),
  '/sub-package1/pages/video-ad/video-ad': () => import('./pages/VideoAd.vue'),
  '/mine/pages/about/about': () => import('./pages/About.vue'),
}
