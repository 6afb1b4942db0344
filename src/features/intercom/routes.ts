import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package/pages/room/room': () => import('./pages/IncomingCall.vue'),
  '/sub-package/pages/scan-call/scan-call': () => import('./pages/ScannedStation.vue'),
  '/sub-package/pages/room/scanTrtc': () => import('./pages/ScannedStationCall.vue'),
  '/sub-package/pages/room/wrzsTrtc': () => import('./pages/DeskCall.vue'),
  '/sub-package/pages/room/wxVideoCallTrtc': () => import('./pages/CallFromOtherApp.vue'),
  '/sub-package/pages/video-door/video-door': () => import('./pages/VideoDoors.vue'),
  '/sub-package/pages/video-door/dev-info': () => import('./pages/VideoDoorDetails.vue'),
  '/video/pages/alarm/alarm': () => import('./pages/CameraAlarms.vue'),
  '/video/pages/alarm/alarm-log': () => import('./pages/AllCameraAlarms.vue'),
  '/video/pages/alarm/details': () => import('./pages/CameraAlarmDetails.vue'),
  '/video/pages/alarm/report-data': () => import('./pages/AlarmReport.vue'),
  '/community/pages/video-monitoring/video-monitoring': () => import('./pages/Cameras.vue'),
  '/sub-package/pages/call-police/call-police-list': () => import('./pages/SensorAlarms.vue'),
  '/sub-package/pages/call-police/call-police-info': () => import('./pages/SensorAlarmDetails.vue'),
}
