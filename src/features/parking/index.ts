export const parkingTab = () => import('./components/ParkingTab.vue')
export { hasEntered, hasLeft, type Lane, type LaneReply } from './lane'
