import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package/pages/select-community/select-communityChg': () => import('./pages/ChooseSite.vue'),
  '/sub-package/pages/charge/charge': () => import('./pages/BackOffice.vue'),
  '/sub-package/pages/charge/chargingStationAll': () => import('./pages/SiteChargers.vue'),
  '/sub-package/pages/charge/ChargingOrder': () => import('./pages/SiteOrders.vue'),
  '/sub-package/pages/charge/Reservation': () => import('./pages/SiteReservations.vue'),
  '/sub-package/pages/charge/ChargingArea': () => import('./pages/SiteSettings.vue'),
  '/sub-package/pages/charge/ChargeFrms': () => import('./pages/Finance.vue'),
  '/sub-package/pages/charge/WhiteList': () => import('./pages/FreePersons.vue'),
  '/sub-package/pages/charge/Income': () => import('./pages/PrivateChargerIncome.vue'),

  // Residents who share their own chargers, and providers who are paid out.
  '/sub-package/pages/charge/PrivateStake': () => import('./pages/ApplyToShareCharger.vue'),
  '/sub-package/pages/charge/Examine': () => import('./pages/PrivateChargerApplications.vue'),
  '/sub-package/pages/charge/ServiceIndex': () => import('./pages/PayoutMenu.vue'),
  '/sub-package/pages/charge/Service': () => import('./pages/Settlements.vue'),
  '/sub-package/pages/charge/Remittance': () => import('./pages/Transfers.vue'),
  '/sub-package/pages/charge/ServiceDetails': () => import('./pages/TransferDetails.vue'),
}
