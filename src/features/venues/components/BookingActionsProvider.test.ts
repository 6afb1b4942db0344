import { defineComponent, h } from 'vue'
import { expect, test, vi } from 'vitest'
import * as navigation from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { store } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { booked, cancelBooking, fetchBooking, unpaid, type Booking } from '../bookings'
import BookingActionsProvider, { type Action } from './BookingActionsProvider.vue'

const cashPath = '/omSiteApptRecord/app/payOmSiteByRecordId'

async function openCashForm() {
  const server = startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
  store('homeInfo', { permList: ['om:omSiteApptRecord:payOmSiteByRecordId'] })
  const { data: booking } = await fetchBooking({ id: 901 })
  expect(booking.status).toBe(unpaid)

  let actions: Action[] = []
  const slots = {
    default: ({ actionsOf }: { actionsOf: (row: Booking) => Action[] }) =>
      void (actions = actionsOf(booking)),
  }
  const page = await openAsPage(
    defineComponent(() => () => h(BookingActionsProvider, { staff: true }, slots)),
  )
  await actions[0]!.run()
  const form = () => page.find('.form-dialog')
  await vi.waitFor(() => expect(form().exists()).toBe(true))
  await form().find('input').setValue('260')
  return { server, booking, page, form }
}

test('staff can’t take the cash without the right', async () => {
  startServer('1002', { currentCommunity: { id: '201', name: '' } })
  store('homeInfo', { currentCommunity: { id: '201', name: '' }, permList: [] })
  const { data: booking } = await fetchBooking({ id: 901 })
  const slots = {
    default: ({ actionsOf }: { actionsOf: (row: Booking) => Action[] }) =>
      actionsOf(booking).map(({ text }) => text),
  }
  const page = await openAsPage(
    defineComponent(() => () => h(BookingActionsProvider, { staff: true }, slots)),
  )
  expect(page.text()).not.toContain('支付')
})

test.each([
  ['the dialog closes if the payment was saved', { arrives: true, isRead: true }, 1, false],
  ['staff can send the payment again if it never arrived', { arrives: false, isRead: true }, 2, true],
  ['no payment is sent while the booking fails to load', { arrives: true, isRead: false }, 1, true],
])('after a lost answer to a cash payment, %s', async (_, { arrives, isRead }, times, staysOpen) => {
  const { server, page, form } = await openCashForm()
  server.lose(isRead ? cashPath : '', arrives)
  for (let taps = 0; taps < 2 && form().exists(); taps++) {
    await form().trigger('submit')
    await vi.waitFor(() => expect(page.find('.form-dialog .van-button--loading').exists()).toBe(false))
  }
  const sent = server.asked.filter((path) => path === cashPath)
  expect([sent.length, form().exists()]).toEqual([times, staysOpen])
})

test('a late message names the paid booking, as staff may be looking at the next one', async () => {
  const { server, booking, form } = await openCashForm()
  const answer = server.hold(cashPath)
  await form().trigger('submit')
  navigation.closePages()
  answer()
  await vi.waitFor(() =>
    expect(feedback.toast?.title).toContain(`${booking.siteName}\n${booking.startTime}\n`),
  )
})

async function openBooking(changed = vi.fn()) {
  const server = startServer('1001')
  const { data: booking } = await fetchBooking({ id: 902 })
  expect(booking.status).toBe(booked)
  let actions: Action[] = []
  const slots = {
    default: ({ actionsOf }: { actionsOf: (row: Booking) => Action[] }) =>
      void (actions = actionsOf(booking)),
  }
  await openAsPage(
    defineComponent(() => () => h(BookingActionsProvider, { inList: true, onChanged: changed }, slots)),
  )
  return { server, booking, changed, showCode: () => actions.find(({ text }) => text === '开门码')!.run() }
}

test('the page reloads instead of showing the door code of a cancelled booking', async () => {
  const { booking, changed, showCode } = await openBooking()
  await cancelBooking(booking, '')
  await showCode()
  expect(changed).toHaveBeenCalledOnce()
})

test.each([
  ['doesn’t show if the server refuses it', 'refuse', 0],
  ['shows anyway if the server is out of reach', 'lose', 1],
] as const)('the door code of a booking %s', async (_, fate, times) => {
  const { server, showCode } = await openBooking()
  const openPage = vi.spyOn(navigation, 'openPage').mockResolvedValue(true)
  server[fate]('')
  await showCode()
  expect(openPage).toHaveBeenCalledTimes(times)
  openPage.mockRestore()
})
