import { h } from 'vue'
import type { Pages } from '@/navigation'
import type { settings } from './settings'

/** These settings share a page. */
const settingPage = (name: keyof typeof settings) => async () => {
  const { default: page } = await import('./pages/DeviceSetting.vue')
  return { default: () => h(page, { name }) }
}

export const pages: Pages = {
  '/device/pages/dev-manage/dev-manage': () => import('./pages/DeviceList.vue'),
  '/device/pages/dev-manage/scan-dev-list': () => import('./pages/NearbyDevices.vue'),
  '/device/pages/dev-manage/dev-info': () => import('./pages/DeviceMenu.vue'),

  '/device/pages/dev-manage/configure-read-head-mode': settingPage('readerMode'),
  '/device/pages/dev-manage/wigan-output-params': settingPage('wiegandOutput'),

  '/device/pages/dev-manage/normally-open-closed-mode': settingPage('relayMode'),
}
