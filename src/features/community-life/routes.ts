import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package1/pages/repair/repair': () => import('./pages/Repairs.vue'),
  '/sub-package1/pages/repair/detail': () => import('./pages/RepairDetails.vue'),
  '/sub-package1/pages/repair/rate': () => import('./pages/RateRepair.vue'),
  '/sub-package/pages/repair-report/index': () => import('./pages/CommunityRepairs.vue'),
  '/sub-package/pages/repair-report/details': () => import('./pages/RepairThread.vue'),
  '/sub-package/pages/announce/announce': () => import('./pages/Announcements.vue'),
  '/sub-package/pages/annouce-detail/annouce-detail': () => import('./pages/AnnouncementDetails.vue'),
  '/sub-package/pages/contact-property/contact-property': () => import('./pages/ContactProperty.vue'),
  '/sub-package1/pages/article-release/article-release': () => import('./pages/ReleaseForm.vue'),
  '/sub-package1/pages/article-release/article-release-submit': () => import('./pages/ReleaseSent.vue'),
  '/sub-package1/pages/article-release/release-list': () => import('./pages/Releases.vue'),
  '/sub-package1/pages/article-release/release-examine-list': () => import('./pages/ReviewReleases.vue'),
  '/property/pages/vote/vote-list': () => import('./pages/Votes.vue'),
  '/property/pages/vote/vote-info': () => import('./pages/Vote.vue'),
  '/community/pages/house-selection/house-selection': () => import('./pages/CallLift.vue'),
}
