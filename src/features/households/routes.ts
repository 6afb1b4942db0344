import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package/pages/select-community/select-community': () => import('./pages/SelectCommunity.vue'),

  '/sub-package1/pages/authentication/choose-room': () => import('./pages/joining/Join.vue'),
  '/sub-package/pages/area-select/area-select': () => import('./pages/joining/SelectArea.vue'),
  '/sub-package1/pages/authentication/choose-community': () => import('./pages/joining/ChooseCommunity.vue'),
  '/sub-package1/pages/authentication/choose-roomlist': () => import('./pages/joining/ChooseRoom.vue'),
  '/sub-package1/pages/authentication/identity': () => import('./pages/joining/Application.vue'),
  '/sub-package1/pages/authentication/personal-picture': () => import('./pages/joining/FacePhoto.vue'),
  '/sub-package/pages/household-list/owner-phone-search': () => import('./pages/joining/FindLandlord.vue'),
  '/sub-package/pages/household-list/building-list-search': () =>
    import('./pages/joining/LandlordBuildings.vue'),
  '/sub-package/pages/household-list/choose-room-form': () => import('./pages/joining/LandlordRooms.vue'),
}
