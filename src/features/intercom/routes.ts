import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package/pages/room/room': () => import('./pages/IncomingCall.vue'),
  '/sub-package/pages/video-door/video-door': () => import('./pages/VideoDoors.vue'),
  '/sub-package/pages/video-door/dev-info': () => import('./pages/VideoDoorDevice.vue'),
}
