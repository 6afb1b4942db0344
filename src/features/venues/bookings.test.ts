import { beforeEach, expect, test, vi } from 'vitest'
import { spaces } from '../../../server/venues'
import { dialogs, feedback } from '@/navigation/dialogs'
import { store } from '@/platform/storage'
import { startServer } from '@/test/server'
import {
  asPhotos,
  deadlineOf,
  fetchBooking,
  replaceVouchers,
  timeLeft,
  vouchersOf,
  type Booking,
} from './bookings'
import { bookVenue, payBooking } from './payment'

vi.mock('@/platform/pictures', () => ({ readPicture: async () => new Blob(['photo']) }))
const silent = { pay: () => new Promise(() => {}) }
vi.mock('@/platform/chatApp', () => ({ chatSignInCode: async () => 'code', chatApp: async () => silent }))

const booking = (fields: Partial<Booking>) => fields as Booking
const moment = (...parts: [number, number, number, number?, number?, number?]) => new Date(...parts).getTime()

test.each([
  [{ cancalTime: '2025-03-01 09:05' }, moment(2025, 2, 1, 9, 5)],
  [{ cancelTime: '2025/3/1T9:5:7' }, moment(2025, 2, 1, 9, 5, 7)],
  [{ cancalTime: '2025-03-01', cancelTime: '2025-04-01' }, moment(2025, 2, 1)],
  [{ cancalTime: 1740000000000 }, 1740000000000],
  [{ cancalTime: 'soon' }, undefined],
  [{}, undefined],
])('the payment deadline of %o is %s', (fields, deadline) => {
  expect(deadlineOf(booking(fields))).toBe(deadline)
})

test.each([
  [90061999, '25:01:01'],
  [999, '00:00:00'],
  [0, ''],
])('the remaining time of %i ms shows as “%s”', (ms, text) => {
  expect(timeLeft(1000 + ms, 1000)).toBe(text)
})

test.each([
  [{ paymentVoucherImg: ['a ', '', null, ' b'] as string[] }, ['a', 'b']],
  [{ paymentVoucherImg: '', voucherImgs: 'x,y' }, ['x', 'y']],
  [{ payVoucherImg: ' , ' }, []],
  [{}, []],
])('the vouchers of %o are %o', (fields, addresses) => {
  expect(vouchersOf(fields)).toEqual(addresses)
})

let server: ReturnType<typeof startServer>
beforeEach(() => {
  server = startServer('1001')
  feedback.toast = null
})

const photo = (imagePath: string) => ({ imagePath, imageBase64: '' })
const uploads = () => server.asked.filter((path) => path.endsWith('/uploadPaymentVoucher'))

test('after a failed upload, the user can send that voucher again without duplicating the others', async () => {
  const unpaid = spaces.bookings.find(({ userId, status }) => userId === '1001' && status === 9)!
  unpaid.paymentVoucherImg = '/old-1.jpg,/old-2.jpg'
  const { data: before } = await fetchBooking(unpaid)

  const [kept] = asPhotos(before)
  const acceptFirst = server.hold('uploadPaymentVoucher')
  const sending = replaceVouchers(before, [kept!, photo('new-1'), photo('new-2')])
  await vi.waitFor(() => expect(uploads()).toHaveLength(1))
  const accept = server.refuse('uploadPaymentVoucher', '图片过大')
  acceptFirst()
  const first = (await sending)!
  accept()
  expect(first.failureReasons).toEqual(['文件2:图片过大'])
  expect(first.photos).toHaveLength(3)
  expect([first.photos[0], first.photos[2]]).toEqual([kept, photo('new-2')])

  const second = (await replaceVouchers(first.booking, first.photos))!
  expect(second.failureReasons).toEqual([])
  expect(uploads()).toHaveLength(3)
  const stored = unpaid.paymentVoucherImg.split(',')
  expect([stored.length, stored[0]]).toEqual([3, '/old-1.jpg'])
})

test('a voucher that the server refuses to remove is removed with the next attempt', async () => {
  const unpaid = spaces.bookings.find(({ userId, status }) => userId === '1001' && status === 9)!
  unpaid.paymentVoucherImg = '/old-1.jpg,/old-2.jpg'
  const { data: before } = await fetchBooking(unpaid)
  const accept = server.refuse('uploadPaymentVoucher')
  const first = (await replaceVouchers(before, [photo('/old-1.jpg')]))!
  expect(first.failureReasons).toEqual(['系统繁忙'])
  accept()
  await replaceVouchers(first.booking, first.photos)
  expect(unpaid.paymentVoucherImg).toBe('/old-1.jpg')
})

test('a voucher stays in the form if the phone is offline', async () => {
  const unpaid = spaces.bookings.find(({ userId, status }) => userId === '1001' && status === 9)!
  const { data: before } = await fetchBooking(unpaid)
  server.offline = true
  const { failureReasons, photos } = (await replaceVouchers(before, [photo('new-1')]))!
  expect([failureReasons.length, photos]).toEqual([1, [photo('new-1')]])
})

test('the app doesn’t send the remaining vouchers after another user has signed in', async () => {
  const { data: booking } = await fetchBooking({ id: 901 })
  const answer = server.hold('uploadPaymentVoucher')
  const sending = replaceVouchers(booking, [photo('new-1'), photo('new-2')])
  await vi.waitFor(() => expect(uploads()).toHaveLength(1))
  store('userInfo', { accessToken: 'next' })
  answer()
  expect(await sending).toBeUndefined()
  expect(uploads()).toHaveLength(1)
})

test('after an unconfirmed payment, the app asks before the user pays for the same booking again', async () => {
  vi.useFakeTimers()
  let id = 0
  const times = { startTime: '2099-03-03 10:00:00', endTime: '2099-03-03 11:00:00' }
  const wish = { siteId: String(spaces.venues[0]!.id), ...times, couponIds: [], products: [], remark: '' }
  const booking = bookVenue(wish, { onOrdered: ({ recordId }) => void (id = recordId) })
  await vi.advanceTimersByTimeAsync(20_000)
  await booking
  const paying = payBooking({ id } as Booking, {})
  expect(dialogs).toHaveLength(1)
  dialogs[0]!.close()
  await paying
  vi.useRealTimers()
})

test.each([
  [201, '支付成功'],
  // This community takes cash.
  [204, undefined],
])('the message after a payment for a booking in community %i is %s', async (communityId, message) => {
  vi.spyOn(silent, 'pay').mockResolvedValueOnce({})
  server.answer('payOmSiteByRecordId', { code: 0, data: { payParam: { paySign: 'sign' } } })
  await payBooking({ id: communityId, communityId } as Booking, {})
  expect(feedback.toast?.title).toBe(message)
})
