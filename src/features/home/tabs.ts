// What stands behind the slots of the main page's tab bar, by the setting `scene`. The raised one in the middle opens
// something instead. Links and the companion mini-program name a slot by its number, as `showTabBarId`: in another order
// they lead elsewhere.
import type { Component } from 'vue'
import type { AppIconName } from '@/components/AppIcon.vue'
import { chargingTabs, scanCharger } from '@/features/charging'
import { parkingTab } from '@/features/parking'
import { $t } from '@/locale'
import { openPage } from '@/navigation'
import { uniEnvConfigParams } from '@/settings'
import HomeTab from './components/HomeTab.vue'

interface Edition {
  tabs: Record<number, () => Promise<{ default: Component }>>
  items: () => { icon: AppIconName; text: string }[]
  raised?: { slot: number; open: () => unknown }
  /** Slots that the main page treats in a way of their own. */
  home?: number
  parking?: number
  charging?: number
}

const residents: Edition = {
  tabs: {
    0: async () => ({ default: HomeTab }),
    1: parkingTab,
    3: chargingTabs.forward,
    4: () => import('./components/MineTab.vue'),
  },
  items: () => [
    { icon: 'home', text: $t('home', '首页') },
    { icon: 'car', text: $t('tab_parking', '停车') },
    { icon: 'key', text: $t('op_open_door', '开门') },
    { icon: 'charging', text: $t('tab_charging', '充电') },
    { icon: 'person', text: $t('mine', '我的') },
  ],
  raised: {
    slot: 2,
    open: () => openPage('/sub-package1/pages/open-door-mobile-phone/openDoorMobilePhone'),
  },
  home: 0,
  parking: 1,
  charging: 3,
}

const chargingDrivers: Edition = {
  tabs: { 0: chargingTabs.stations, 1: chargingTabs.map, 3: chargingTabs.home, 4: chargingTabs.mine },
  items: () => [
    { icon: 'list', text: '站点' },
    { icon: 'location', text: '地图' },
    { icon: 'scan', text: '扫码' },
    { icon: 'charging', text: $t('tab_charging', '充电') },
    { icon: 'person', text: $t('mine', '我的') },
  ],
  raised: { slot: 2, open: scanCharger },
}

const parkingDrivers: Edition = {
  tabs: { 0: parkingTab, 1: chargingTabs.carParks, 2: () => import('./components/MineTab.vue') },
  items: () => [
    { icon: 'car', text: $t('tab_parking', '停车') },
    { icon: 'location', text: '地图' },
    { icon: 'person', text: $t('mine', '我的') },
  ],
  parking: 0,
}

export const edition = [residents, chargingDrivers, parkingDrivers][uniEnvConfigParams.scene] ?? residents
export const { tabs } = edition
