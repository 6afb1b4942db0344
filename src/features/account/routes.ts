import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package/pages/login/login': () => import('./pages/SignIn.vue'),
  '/sub-package/pages/mobile/mobile': () => import('./pages/PhoneCode.vue'),
  '/sub-package/pages/email/email': () => import('./pages/EmailCode.vue'),
  '/sub-package/pages/setting-password/setting-password': () => import('./pages/SetPassword.vue'),
  '/mine/pages/profile/profile': () => import('./pages/Profile.vue'),
  '/sub-package/pages/mine/info': () => import('./pages/ProfileItem.vue'),
  '/sub-package/pages/mine/logout/logout': () => import('./pages/CancelAccount.vue'),
  '/sub-package/pages/mine/auth-id-verify': () => import('./pages/IdentityVerification.vue'),
  '/mine/pages/help-documentation/help-documentation': () => import('./pages/Help.vue'),
  '/mine/pages/feedback/feedback-list': () => import('./pages/Tickets.vue'),
  '/mine/pages/feedback/feedback-detail': () => import('./pages/Ticket.vue'),
  '/mine/pages/feedback/feedback': () => import('./pages/WriteTicket.vue'),
  '/mine/pages/msg-center/msg-list': () => import('./pages/Messages.vue'),
}
