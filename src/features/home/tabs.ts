// The slots of the main page's tab bar, which depend on the setting `scene`. Don't change their order: links and the
// companion mini-program refer to a slot by its index (`showTabBarId`).
import type { Component } from 'vue'
import type { AppIconName } from '@/components/AppIcon.vue'
import { chargingTabs, scanCharger } from '@/features/charging'
import { parkingTab } from '@/features/parking'
import { $t } from '@/locale'
import { openPage } from '@/navigation'
import { uniEnvConfigParams } from '@/settings'
import HomeTab from './components/HomeTab.vue'

interface Slot {
  icon: AppIconName
  text: () => string
  /** Loads the tab of this slot. */
  tab?: () => Promise<{ default: Component }>
  /** The raised slot has no tab: it runs this instead. */
  open?: () => unknown
  /** For the tabs that the main page treats differently. */
  kind?: 'home' | 'parking' | 'charging'
}

const parking: Slot = {
  icon: 'car',
  text: () => $t('tab_parking', '停车'),
  tab: parkingTab,
  kind: 'parking',
}
const mine: Slot = {
  icon: 'person',
  text: () => $t('mine', '我的'),
  tab: () => import('./components/MineTab.vue'),
}
const chargingText = () => $t('tab_charging', '充电')

const residents: Slot[] = [
  { icon: 'home', text: () => $t('home', '首页'), tab: async () => ({ default: HomeTab }), kind: 'home' },
  parking,
  {
    icon: 'key',
    text: () => $t('op_open_door', '开门'),
    open: () => openPage('/sub-package1/pages/open-door-mobile-phone/openDoorMobilePhone'),
  },
  { icon: 'charging', text: chargingText, tab: chargingTabs.scan, kind: 'charging' },
  mine,
]

const chargingDrivers: Slot[] = [
  { icon: 'list', text: () => '站点', tab: chargingTabs.stations },
  { icon: 'location', text: () => '地图', tab: chargingTabs.map },
  { icon: 'scan', text: () => '扫码', open: scanCharger },
  { icon: 'charging', text: chargingText, tab: chargingTabs.home },
  { ...mine, tab: chargingTabs.mine },
]

const parkingDrivers: Slot[] = [
  parking,
  { icon: 'location', text: () => '地图', tab: chargingTabs.carParks },
  mine,
]

export const slots = [residents, chargingDrivers, parkingDrivers][uniEnvConfigParams.scene] ?? residents
