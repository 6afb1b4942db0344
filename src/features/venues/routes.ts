import { h, type Component } from 'vue'
import type { Pages } from '@/navigation'

type Module = { default: Component }

// The variant for locks that read the guest's identity card.
const withCard = (load: () => Promise<Module>) => async (): Promise<Module> => {
  const { default: page } = await load()
  return { default: () => h(page, { withCard: true }) }
}
const findStay = () => import('./pages/FindStayByPhone.vue')
const checkIn = () => import('./pages/GuestCheckIn.vue')

export const pages: Pages = {
  '/om-site/pages/space-list/space-list': () => import('./pages/Venues.vue'),
  '/om-site/pages/space-info/space-info': () => import('./pages/BookVenue.vue'),
  '/om-site/pages/reservation-site-list/reservation-site-list': () => import('./pages/Bookings.vue'),
  '/om-site/pages/reservation-site-info/reservation-site-info': () => import('./pages/BookingDetails.vue'),
  '/om-site/pages/open-door-code/open-door-code': () => import('./pages/VenueDoorCode.vue'),
  '/om-site/pages/order-list/order-list': () => import('./pages/BookingOrders.vue'),
  '/om-site/pages/order-info/order-info': () => import('./pages/BookingOrder.vue'),
  '/om-site/pages/examine-reservation-site-list/examine-reservation-site-list': () =>
    import('./pages/StaffBookings.vue'),
  '/om-site/pages/examine-reservation-site-info/examine-reservation-site-info': () =>
    import('./pages/StaffBooking.vue'),
  '/om-site/pages/examine-approve/examine-approve': () => import('./pages/Approvals.vue'),
  '/om-site/pages/examine-approve-info/examine-approve-info': () => import('./pages/Approval.vue'),
  '/sub-package1/pages/online-booking-room/online-booking-room-guest-registration': withCard(findStay),
  '/sub-package1/pages/online-booking-room/online-booking-room-next-step': withCard(checkIn),
  '/sub-package1/pages/online-booking-room/online-booking-room-guest-registration-two': findStay,
  '/sub-package1/pages/online-booking-room/online-booking-room-two-next-step': checkIn,
  '/sub-package1/pages/online-booking-room/online-booking-room-temp-password': () =>
    import('./pages/LockPassword.vue'),
}
