import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package/pages/select-community/select-community': () => import('./pages/SwitchCommunity.vue'),

  '/sub-package1/pages/authentication/choose-room': () => import('./pages/joining/Join.vue'),
  '/sub-package/pages/area-select/area-select': () => import('./pages/joining/ChooseCityOrCountry.vue'),
  '/sub-package1/pages/authentication/choose-community': () => import('./pages/joining/ChooseCommunity.vue'),
  '/sub-package1/pages/authentication/choose-roomlist': () => import('./pages/joining/ChooseRoom.vue'),
  '/sub-package1/pages/authentication/identity': () => import('./pages/joining/Application.vue'),
  '/sub-package1/pages/authentication/authentication': () => import('./pages/joining/OnePageApplication.vue'),
  '/sub-package1/pages/authentication/personal-picture': () =>
    import('./pages/joining/ApplicantFacePhoto.vue'),
  '/sub-package/pages/household-list/owner-phone-search': () => import('./pages/joining/FindLandlord.vue'),
  '/sub-package/pages/household-list/building-list-search': () =>
    import('./pages/joining/LandlordBuildings.vue'),
  '/sub-package/pages/household-list/choose-room-form': () => import('./pages/joining/LandlordRooms.vue'),

  '/sub-package1/pages/house-list/my-house-list': () => import('./pages/MyBuildings.vue'),
  '/sub-package1/pages/house-list/house-list': () => import('./pages/MyRooms.vue'),
  '/sub-package1/pages/house-list/application-records': () => import('./pages/Applications.vue'),
  '/sub-package1/pages/house-list/application-detail': () => import('./pages/OwnApplication.vue'),
  '/sub-package1/pages/house-list/face-list': () => import('./pages/Faces.vue'),
  '/sub-package1/pages/house-list/personal-picture': () => import('./pages/AddFace.vue'),

  '/sub-package/pages/look-over-tenant/look-over-tenant': () => import('./pages/Members.vue'),
  '/sub-package/pages/add-tenant/add-tenant': () => import('./pages/AddMember.vue'),
  '/sub-package/pages/household-list/household-info': () => import('./pages/MemberInfo.vue'),
  '/sub-package/pages/household-list/edit-lease-date': () => import('./pages/Stay.vue'),
  '/community/pages/household-list/edit-modifying-info': () => import('./pages/EditPerson.vue'),
  '/sub-package/pages/household-list/door-opening': () => import('./pages/ReadCard.vue'),
  '/mine/pages/my-tenant/my-tenant': () => import('./pages/MyTenants.vue'),
}
