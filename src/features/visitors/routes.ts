import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package1/pages/vis/vis': () => import('./pages/Visitors.vue'),
  '/sub-package1/pages/vis/vis-address': () => import('./pages/VisitAddress.vue'),
  '/sub-package1/pages/vis-pwd/vis-pwd': () => import('./pages/VisitorPass.vue'),
  '/sub-package1/pages/vis-pwd/vis-pwd-web': () => import('./pages/LinkedPass.vue'),
  '/sub-package1/pages/vis-authorize/vis-authorize': () => import('./pages/SharedPass.vue'),
  '/sub-package1/pages/subscribe-message/subscribe-message': () => import('./pages/ReviewNotice.vue'),
  '/sub-package/pages/vis/vis-history': () => import('./pages/PassHistory.vue'),
  '/sub-package/pages/vis/edit-pwd-period': () => import('./pages/PassPeriod.vue'),
  '/sub-package1/pages/appointment-audit/appointment-audit': () => import('./pages/ReviewVisit.vue'),
  '/sub-package1/pages/appointment-audit/audit-success': () => import('./pages/ReviewDone.vue'),
  '/sub-package1/pages/audit-history/audit-history': () => import('./pages/ReviewRecords.vue'),
}
