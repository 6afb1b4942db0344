import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package/pages/property/main/main': () => import('./pages/Workbench.vue'),
  '/sub-package/pages/property/identity-authentication/identity-authentication': () =>
    import('./pages/ReviewApplications.vue'),

  '/property/pages/resident-manage/resident-list': () => import('./pages/Residents.vue'),
  '/property/pages/housing-manage/household-info': () => import('./pages/ManageResident.vue'),
  '/property/pages/housing-manage/personal-picture': () => import('./pages/AddResidentFace.vue'),
  '/sub-package/pages/property/household-management/household-management': () =>
    import('./pages/FirstResidents.vue'),

  '/property/pages/housing-manage/my-house-list': () => import('./pages/Buildings.vue'),
  '/property/pages/housing-manage/house': () => import('./pages/Rooms.vue'),
  '/property/pages/housing-manage/look-over-tenant': () => import('./pages/RoomMembers.vue'),
  '/property/pages/housing-manage/add-tenant': () => import('./pages/RoomMember.vue'),

  '/sub-package/pages/property/community-list/community-list': () => import('./pages/StaffCommunities.vue'),
  '/sub-package/pages/property/community-list/upload-picture': () => import('./pages/AddStaffFace.vue'),
  '/sub-package/pages/property/community-list/picture-list': () => import('./pages/StaffFaces.vue'),

  '/sub-package1/pages/manage/realname-manage': () => import('./pages/MarkAccountVerified.vue'),

  '/sub-package/pages/property/water-electricity/water-electricity': () =>
    import('./pages/demonstration/MeterTypes.vue'),
  '/sub-package/pages/property/water-electricity-check/water-electricity-check': () =>
    import('./pages/demonstration/MeterReading.vue'),
  '/sub-package/pages/property/check-register/check-register': () =>
    import('./pages/demonstration/Strangers.vue'),
  '/sub-package/pages/property/check-detail/check-detail': () =>
    import('./pages/demonstration/StrangerCheck.vue'),
  '/sub-package/pages/property/community-management/community-management': () =>
    import('./pages/demonstration/CommunityManagement.vue'),
}
