import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package1/pages/vis/vis': () => import('./pages/Visitors.vue'),
  '/sub-package1/pages/vis/vis-address': () => import('./pages/ChooseInvitationPlace.vue'),
  '/sub-package1/pages/vis-pwd/vis-pwd': () => import('./pages/VisitorPass.vue'),
  '/sub-package1/pages/vis-pwd/vis-pwd-web': () => import('./pages/PassInLink.vue'),
  '/sub-package1/pages/vis-authorize/vis-authorize': () => import('./pages/SharedPass.vue'),
  '/sub-package1/pages/subscribe-message/subscribe-message': () =>
    import('./pages/SubscribeToReviewResult.vue'),
  '/sub-package/pages/vis/vis-history': () => import('./pages/CommunityVisits.vue'),
  '/sub-package/pages/vis/edit-pwd-period': () => import('./pages/PassPeriod.vue'),
  '/sub-package1/pages/appointment-audit/appointment-audit': () => import('./pages/VisitDetails.vue'),
  '/sub-package1/pages/appointment-audit/audit-success': () => import('./pages/ReviewDone.vue'),
  '/sub-package1/pages/audit-history/audit-history': () => import('./pages/ReviewRecords.vue'),
  '/pages/appointment/appointment': () => import('./pages/AskForVisit.vue'),
  '/pages/area-select/area-select': () => import('./pages/ChooseCity.vue'),
  '/pages/authentication/choose-community': () => import('./pages/ChooseCommunity.vue'),
  '/pages/authentication/choose-building': () => import('./pages/ChooseBuilding.vue'),
  '/pages/authentication/choose-room': () => import('./pages/ChooseRoomsInBuilding.vue'),
  '/sub-package1/pages/select-visited-emp/select-visited-emp': () => import('./pages/FindPerson.vue'),
  '/pages/appointment-record/appointment-record': () => import('./pages/OwnAppointments.vue'),
  '/pages/appointment-info/appointment-info': () => import('./pages/OwnAppointment.vue'),
  '/pages/audit-success/audit-success': () => import('./pages/AppointmentSent.vue'),
  '/sub-package1/pages/audit-success/audit-success': () => import('./pages/AppointmentSent.vue'),
  '/sub-package1/pages/appointment/appointment': () => import('./pages/SimpleAskForVisit.vue'),
}
