import { defineAsyncComponent } from 'vue'

export { currentText, fetchChargers, isForCars, portsOf } from './chargers'

/** The main page's tabs for charging: see `slots` in `home/tabs.ts`. */
export const chargingTabs = {
  scan: () => import('./components/ScanChargerTab.vue'),
  stations: () => import('./components/StationsTab.vue'),
  map: () => import('./components/StationMap.vue'),
  home: () => import('./components/ChargingHome.vue'),
  mine: () => import('./components/ChargingMine.vue'),
  carParks: () => import('./components/CarParkMap.vue'),
}
/** Lets the user scan a charger's code, and opens the charger's page. */
export const scanCharger = async () => (await import('./opening')).scanCharger()

// Loaded on demand: the main page imports this file, but doesn't need these components.
/** A charger in a list, with a button to reserve it. */
export const ChargerCard = defineAsyncComponent(() => import('./components/ChargerCard.vue'))
/** A list of charging orders with search and filters. `path` is the server's endpoint. */
export const OrderList = defineAsyncComponent(() => import('./components/OrderList.vue'))
/** A list of reservations with search and a filter: the user's own, or those of a site. */
export const ReservationList = defineAsyncComponent(() => import('./components/ReservationList.vue'))
