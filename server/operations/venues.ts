import { findPerson, hasStaffPermission } from '../households.ts'
import { takeOrder } from '../orders.ts'
import type { Person } from '../people.ts'
import { ok, paged, refuse, type Ask, type Handler, type Handlers } from '../reply.ts'
import { timeText } from '../time.ts'
import { keepFile, keepPictures } from '../uploads.ts'
import {
  book,
  booked,
  bookings,
  cancelled,
  coupons,
  findBooking,
  findVenue,
  refundDeposit,
  over,
  products,
  quote,
  refundDue,
  settle,
  spaces,
  takenTimes,
  unchecked,
  unpaid,
  venueRecord,
  type Booking,
  type Wish,
} from '../venues.ts'
import { bookingsWithoutInvoice } from './invoices.ts'

const unknown = () => refuse('预约不存在')
const isOwn = (user: Person, row: Booking) => row.userId === user.id
const isStaffFor = (user: Person, { communityId }: Booking) => user.staffOf.includes(communityId)

/** Acts on a booking, for staff with the given right or for its owner. Inspections and refunds are for staff only. */
const onBooking =
  (act: (row: Booking, ask: Ask) => ReturnType<Handler>, right?: string): Handler =>
  (ask) => {
    const { user, params } = ask
    const row = findBooking(params.recordId ?? params.id)
    if (!row) return unknown()
    const isStaff = right
      ? hasStaffPermission(user, row.communityId, `om:omSiteApptRecord:${right}`)
      : isStaffFor(user, row)
    return isStaff || (isOwn(user, row) && right !== 'depositRefund' && right !== 'uploadInspection')
      ? act(row, ask)
      : refuse('没有权限')
  }

const narrowed = (rows: Booking[], { status, ...page }: Record<string, string>) =>
  paged(
    rows.filter((row) => !status || row.status === Number(status)),
    page,
  )

const orderStates: Record<number, number> = { [unpaid]: 3, [refundDue]: 4, [cancelled]: 2 }
const orderOf = ({ id, status, siteName, orderNo, createTime, payTime, payFee }: Booking) => ({
  id,
  status: orderStates[status] ?? 1,
  siteName,
  orderNo,
  orderTime: createTime,
  payTime,
  payFee,
})

// Shared spaces with their bookings and orders.
export const venues: Handlers = {
  '/omSite/web/list': ({ params }) =>
    paged(
      spaces.venues.filter(({ communityId }) => communityId === params.communityId).map(venueRecord),
      params,
    ),
  '/omSite/web/getById'({ params }) {
    const venue = findVenue(params.id)
    return venue ? ok(venueRecord(venue)) : refuse('场地不存在')
  },
  '/omSite/app/getCantApptTime'({ params }) {
    const venue = findVenue(params.siteId)
    return venue ? ok(takenTimes(venue)) : refuse('场地不存在')
  },
  '/omProductTgLink/app/listBySite': ({ params }) => paged(Number(params.siteId) % 2 ? products : [], params),
  '/prefCoupon/app/listOmSite': ({ params }) => paged(coupons, params),

  '/omSite/app/getOmSiteAndServiceInfo'({ json }) {
    const price = quote(json as Wish)
    return typeof price === 'string' ? refuse(price) : ok(price)
  },
  '/omSite/app/payOmSiteAndServiceAppt'({ user, json }) {
    const wish = json as Wish
    const row = book(user.id, wish)
    if (typeof row === 'string') return refuse(row)
    const { id: recordId, payFee, status } = row
    const payParam = status === unpaid ? takeOrder(String(wish.payPlat), () => settle(row)) : undefined
    return ok({ recordId, payFee, payParam })
  },

  '/omSiteApptRecord/app/list': ({ user, params }) =>
    narrowed(
      bookings().filter((row) => isOwn(user, row)),
      params,
    ),
  '/omSiteApptRecord/app/listAdmin'({ user, params, headers }) {
    const here = headers.get('communityId') ?? ''
    if (!user.staffOf.includes(here)) return refuse('没有权限')
    return narrowed(
      bookings().filter(({ communityId }) => communityId === here),
      params,
    )
  },
  '/omSiteApptRecord/app/getById': onBooking((row) => ok(row)),
  '/omSiteApptRecord/app/cancel': onBooking((row, { user }) => {
    const isInTime = isStaffFor(user, row) || row.startTime > timeText(new Date())
    if (row.status !== unpaid && !(row.status === booked && isInTime)) return refuse('当前状态不能取消')
    if (row.status === booked && row.deposit) refundDeposit(row, Number(row.depositFee))
    row.status = cancelled
    return ok()
  }),
  '/omSiteApptRecord/app/triggerInspection': onBooking((row) => {
    if (row.status !== booked || row.startTime > timeText(new Date())) return refuse('场地尚未开始使用')
    row.status = unchecked
    row.endTime = timeText(new Date())
    return ok()
  }),
  '/omSiteApptRecord/app/payOmSiteByRecordId': onBooking((row, { user, params }) => {
    if (row.status !== unpaid) return refuse('该预约无需支付')
    const { payPlat, payFee } = params
    if (!isOwn(user, row)) {
      if (Number(payFee) !== Number(row.payFee)) return refuse(`应收 ${row.payFee} 元，请核对金额`)
      settle(row, 3)
      return ok()
    }
    const payParam = takeOrder(payPlat, () => settle(row, Number(payPlat)))
    return ok({ recordId: row.id, payFee: row.payFee, payParam })
  }, 'payOmSiteByRecordId'),
  '/omSiteApptRecord/app/uploadPaymentVoucher': onBooking(async (row, { params, files }) => {
    if (row.status !== unpaid) return refuse('该预约无需上传凭证')
    const gone = (params.removeImageUrls ?? '').split(',')
    const pictures = row.paymentVoucherImg.split(',').filter((address) => address && !gone.includes(address))
    const { paymentVoucherImg: file } = files
    if (file) pictures.push(await keepFile(file))
    row.paymentVoucherImg = pictures.join()
    return ok()
  }, 'uploadPaymentVoucher'),
  '/omSiteApptRecord/app/uploadInspection': onBooking((row, { user, params }) => {
    if (row.status !== unchecked) return refuse('该预约已检查')
    row.inspectionTime = timeText(new Date())
    row.inspectorName = findPerson(user.id)?.realName
    row.inspectionRemark = params.remark
    row.inspectionImgs = keepPictures(params.imagesBase64, ',').join()
    row.status = row.deposit ? refundDue : over
    return ok()
  }, 'uploadInspection'),
  '/omSiteApptRecord/app/processRefund': onBooking((row, { params }) => {
    const fee = Number(params.refundFee)
    if (row.status !== refundDue) return refuse('该预约没有待退的押金')
    if (!(fee > 0 && fee <= Number(row.depositFee))) return refuse('退款金额有误')
    refundDeposit(row, fee)
    row.status = over
    return ok(undefined, '退款成功')
  }, 'depositRefund'),

  // With `isInvoice`, returns the orders for which the user can request an invoice.
  '/omSiteApptOrder/app/list'(ask) {
    const { user, params } = ask
    if (params.isInvoice) return bookingsWithoutInvoice(ask)
    const orders = bookings()
      .filter((row) => isOwn(user, row))
      .map(orderOf)
    return paged(
      orders.filter(({ status }) => !params.status || status === Number(params.status)),
      params,
    )
  },
  '/omSiteApptOrder/app/getById'({ user, params }) {
    const row = findBooking(params.id)
    return row && isOwn(user, row) ? ok(orderOf(row)) : refuse('订单不存在')
  },
}
