import { h } from 'vue'
import type { Pages } from '@/navigation'
import type { settings } from './settings'

// Several settings share this page.
const settingPage = (name: keyof typeof settings) => async () => {
  const { default: page } = await import('./pages/DeviceSetting.vue')
  return { default: () => h(page, { name }) }
}

export const pages: Pages = {
  '/device/pages/dev-manage/dev-manage': () => import('./pages/DeviceList.vue'),
  '/device/pages/dev-manage/scan-dev-list': () => import('./pages/NearbyDevices.vue'),
  '/device/pages/dev-manage/dev-info': () => import('./pages/DeviceMenu.vue'),
  '/device/pages/dev-manage/bt-version-upgrade': () => import('./pages/FirmwareUpgrade.vue'),
  '/device/pages/dev-manage/all-open-door-records': () => import('./pages/OpeningLog.vue'),
  '/device/pages/dev-manage-remote/synchronize-all-data': () => import('./pages/ResendData.vue'),
  '/device/pages/dev-manage-remote/change-device-sn': () => import('./pages/ReplaceDeviceRemotely.vue'),
  '/device/pages/dev-manage/card-management': () => import('./pages/DeviceCards.vue'),
  '/device/pages/dev-manage/input-card': () => import('./pages/EnterCardNumbers.vue'),
  '/device/pages/dev-manage/card-list': () => import('./pages/StoredCardNumbers.vue'),
  '/device/pages/dev-manage/card-type-verify-type': settingPage('cardType'),

  '/device/pages/dev-manage/setting-wifi-param': () => import('./pages/Connection.vue'),
  '/device/pages/dev-manage/wifi-list': () => import('./pages/WifiNetworks.vue'),
  '/device/pages/dev-manage/setting-history-wifi-param': () => import('./pages/EarlierConnections.vue'),
  '/device/pages/dev-manage/set-APN': () => import('./pages/ApnSettings.vue'),
  '/device/pages/dev-manage/sim-info': () => import('./pages/SimCard.vue'),
  '/device/pages/dev-manage/configure-networking-mode': () => import('./pages/LockWakeUp.vue'),
  '/device/pages/dev-manage/nb-base-station': () => import('./pages/NarrowbandBaseStation.vue'),
  '/device/pages/dev-manage/nb-unicom-platform-params': () => import('./pages/NarrowbandCredentials.vue'),
  '/device/pages/dev-manage/set-dev-ip': () => import('./pages/DeviceAddress.vue'),
  '/device/pages/dev-manage/set-dev-pwd': () => import('./pages/EmergencyPassword.vue'),
  '/device/pages/dev-manage/sector-key': () => import('./pages/SectorKey.vue'),
  '/device/pages/dev-manage/cpu-card-secret-key': () => import('./pages/CpuCardKey.vue'),
  '/device/pages/dev-manage/dev-system-info': () => import('./pages/SystemInformation.vue'),
  '/device/pages/dev-manage/configure-read-head-mode': settingPage('readerMode'),
  '/device/pages/dev-manage/wigan-output-params': settingPage('wiegandOutput'),

  '/sub-package/pages/add-device/add-device': () => import('./pages/AddDevice.vue'),
  '/sub-package/pages/add-device/building-list': () => import('./pages/Buildings.vue'),
  '/sub-package/pages/add-device/install-position-list': () => import('./pages/Buildings.vue'),
  '/sub-package/pages/add-device/room-list': () => import('./pages/Rooms.vue'),
  '/sub-package/pages/add-device/add-building-or-room': () => import('./pages/NewPlace.vue'),
  '/sub-package/pages/add-device/batch-add-building-or-room': () => import('./pages/NewRooms.vue'),
  '/sub-package/pages/add-device/device-test': () => import('./pages/TestDevice.vue'),
  '/sub-package/pages/add-device/select-room': () => import('./pages/SelectServedRooms.vue'),
  '/sub-package/pages/add-device/bind-owner': () => import('./pages/BindRoomOwner.vue'),
  '/sub-package/pages/install/submit-install': () => import('./pages/InstallationPhotos.vue'),
  '/sub-package/pages/add-device/change-dev': () => import('./pages/ReplaceDevice.vue'),
  '/device/pages/dev-manage/set-lock-open-time': () => import('./pages/LockTime.vue'),
  '/sub-package1/pages/repair/repair-list-for-employee': () => import('./pages/LockRepairs.vue'),
  '/device/pages/dev-manage/normally-open-closed-mode': settingPage('relayMode'),
}
