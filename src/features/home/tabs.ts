// What stands behind the slots of the main page's tab bar. The raised one in the middle opens a page instead.
import type { Component } from 'vue'
import { parkingTab } from '@/features/parking'
import HomeTab from './components/HomeTab.vue'

export const homeSlot = 0
export const parkingSlot = 1
export const doorSlot = 2
export const chargingSlot = 3

export const tabs: Record<number, () => Promise<{ default: Component }>> = {
  [homeSlot]: async () => ({ default: HomeTab }),
  [parkingSlot]: parkingTab,
  [chargingSlot]: () => import('./components/ComingTab.vue'),
  4: () => import('./components/MineTab.vue'),
}
