import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package1/pages/open-door-mobile-phone/openDoorMobilePhone': () => import('./pages/Doors.vue'),
  '/sub-package1/pages/open-door/open-door': () => import('./pages/DoorKeys.vue'),
  '/sub-package1/pages/open-door-success/open-door-success': () => import('./pages/DoorOpened.vue'),
  '/sub-package1/pages/personal-code/personal-code': () => import('./pages/OwnQrCode.vue'),
  '/mine/pages/open-near-field/open-near-field': () => import('./pages/NearFieldSettings.vue'),
  '/mine/pages/opening-record/opening-record': () => import('./pages/OwnOpenRecords.vue'),
  '/mine/pages/opening-record/capture-img': () => import('./pages/CapturedPhoto.vue'),
  '/public-page/pages/open-door/open-door': () => import('./public/pages/LookUpScannedDoor.vue'),
  '/public-page/pages/open-door/personnel-registration': () =>
    import('./public/pages/ChooseIdentityType.vue'),
  '/public-page/pages/open-door/choose-identity': () => import('./public/pages/ChooseDeliveryCompany.vue'),
  '/public-page/pages/open-door/click-open-door': () => import('./public/pages/OpenPublicDoor.vue'),
  '/public-page/pages/open-door/active-device': () => import('./public/pages/DoorCodeBinding.vue'),
  '/visitorc-mode/pages/scan-code-open-door/index': () => import('./public/pages/OpenDoorByInvitation.vue'),
}
