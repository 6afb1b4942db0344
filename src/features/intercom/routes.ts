import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package/pages/room/room': () => import('./pages/IncomingCall.vue'),
  '/sub-package/pages/scan-call/scan-call': () => import('./pages/ScannedStation.vue'),
  '/sub-package/pages/room/scanTrtc': () => import('./pages/RoomCall.vue'),
  '/sub-package/pages/room/wrzsTrtc': () => import('./pages/DeskCall.vue'),
  '/sub-package/pages/room/wxVideoCallTrtc': () => import('./pages/HandedOverCall.vue'),
  '/sub-package/pages/video-door/video-door': () => import('./pages/VideoDoors.vue'),
  '/sub-package/pages/video-door/dev-info': () => import('./pages/VideoDoorDevice.vue'),
}
