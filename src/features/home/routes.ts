import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/pages/main/main': () => import('./pages/MainPage.vue'),
  '/pages/openDoor/openDoor': () => import('./pages/RedirectToDoorOpening.vue'),
  '/sub-package/pages/middle-page/middle-page': () => import('./pages/RedirectToMain.vue'),
  '/sub-package/pages/mine/check-version': () => import('./pages/AppUpdateWebPage.vue'),
  '/sub-package/pages/home/home': () => import('./pages/SmartHomePreview.vue'),
  '/sub-package/pages/home/apply-scenario': () => import('./pages/SmartHomeUseCases.vue'),
  '/sub-package1/pages/mine/notification-settings': () => import('./pages/NotificationSettings.vue'),
  '/sub-package1/pages/status-prompt/no-community': () => import('./pages/NoCommunity.vue'),
  '/sub-package1/pages/video-ad/video-ad': () => import('./pages/BlankPage.vue'),
  // Withdrawals aren't possible yet.
  '/sub-package/pages/convenient-charging/withdrawalRecord': () => import('./pages/BlankPage.vue'),
  '/mine/pages/permission-check/permission-check': () => import('./pages/BlankPage.vue'),
  '/mine/pages/about/about': () => import('./pages/About.vue'),
}
