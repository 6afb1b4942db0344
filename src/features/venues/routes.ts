import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/om-site/pages/space-list/space-list': () => import('./pages/Venues.vue'),
  '/om-site/pages/space-info/space-info': () => import('./pages/BookVenue.vue'),
  '/om-site/pages/reservation-site-list/reservation-site-list': () => import('./pages/Bookings.vue'),
  '/om-site/pages/reservation-site-info/reservation-site-info': () => import('./pages/BookingDetails.vue'),
  '/om-site/pages/open-door-code/open-door-code': () => import('./pages/DoorCode.vue'),
  '/om-site/pages/order-list/order-list': () => import('./pages/Orders.vue'),
  '/om-site/pages/order-info/order-info': () => import('./pages/Order.vue'),
  '/om-site/pages/examine-reservation-site-list/examine-reservation-site-list': () =>
    import('./pages/StaffBookings.vue'),
  '/om-site/pages/examine-reservation-site-info/examine-reservation-site-info': () =>
    import('./pages/StaffBooking.vue'),
}
