/** What the main page shows of parking. */
export const parkingTab = () => import('./components/ParkingTab.vue')
