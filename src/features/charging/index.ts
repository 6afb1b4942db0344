import { defineAsyncComponent } from 'vue'

export { currentText, fetchChargers, isForCars, portsOf } from './chargers'
export { fetchStation, stationKind, type Station } from './stations'

/** What the main page shows of charging: see `slots` in `home/tabs.ts`. */
export const chargingTabs = {
  forward: () => import('./components/ChargingForward.vue'),
  stations: () => import('./components/StationsTab.vue'),
  map: () => import('./components/StationMap.vue'),
  home: () => import('./components/ChargingHome.vue'),
  mine: () => import('./components/ChargingMine.vue'),
  carParks: () => import('./components/CarParkMap.vue'),
}
/** Lets the user scan a charger's code, and opens the charger. */
export const scanCharger = async () => (await import('./opening')).scanCharger()

// Loaded by the pages that show them: the main page needs nothing of them.
/** A charger of a list, with the way to reserve it. */
export const ChargerCard = defineAsyncComponent(() => import('./components/ChargerCard.vue'))
/** Charging orders with a search and filters, by the address that gives them. */
export const OrderList = defineAsyncComponent(() => import('./components/OrderList.vue'))
