// Bookings of shared spaces: their records, and what users and staff can do with them.
import dayjs from 'dayjs'
import { $getChargeStatusObjreservation, $getOrderStatusObj } from '@/common/codeTables'
import { momentOf } from '@/common/format'
import type { ChosenPicture } from '@/common/images'
import { sendEach } from '@/common/sendEach'
import type { Rows } from '@/components'
import type { Tag } from '@/components/RecordCard.vue'
import { $t } from '@/locale'
import type { HttpFile } from '@/platform/http'
import { readPicture } from '@/platform/pictures'
import { $getUserInfo } from '@/records'
import { request, load } from '@/request'
import type { Span } from './venue'

type Amount = string | number | null

const voucherFields = [
  'paymentVoucherImg',
  'paymentVoucherImgs',
  'voucherImg',
  'voucherImgs',
  'payVoucherImg',
  'payVoucherImgs',
] as const

type Vouchers = Partial<Record<(typeof voucherFields)[number], string | string[] | null>>

export interface Booking extends Span, Vouchers {
  id: number
  communityId?: number | string
  siteName: string
  /** Addresses, joined with ",". */
  photo?: string
  status: number
  /** In hours. */
  duration?: string
  createTime?: string
  /** The deadline for the payment, in one of these two fields. */
  cancalTime?: string | number
  cancelTime?: string | number
  fee?: Amount
  payFee?: Amount
  discountFee?: Amount
  payPlat?: number
  omSiteServiceOrders?: ServiceOrder[] | null
  deposit?: { status: number }
  depositFee?: Amount
  returnFee?: Amount
  returnFeeTime?: string
  inspectionTime?: string
  inspectorName?: string
  inspectionRemark?: string
  inspectionImgs?: string
  tempPwd?: string
  tempCode?: string
}

interface ServiceOrder {
  id: number
  title: string
  images?: string
  price?: Amount
  num?: number
  payFee?: Amount
  status?: number
}

export const [refundDue, booked, cancelled, over, unpaid, unchecked] = [1, 6, 7, 8, 9, 11] as const
export const cash = 3

/** The tabs above a list of bookings. `key` is the status that a tab shows. */
export const bookingTabs = () => [
  { key: '', value: $t('all', '全部') },
  { key: String(booked), value: $t('confirmed', '已通过') },
  { key: String(cancelled), value: $t('cancelled', '取消预约') },
  { key: String(over), value: $t('wait', '待处理') },
  { key: String(unpaid), value: $t('order_payment_processing', '支付中') },
  { key: String(unchecked), value: $t('to_be_checked', '待检查') },
  { key: String(refundDue), value: $t('pending_refund', '待退款') },
]

const stateColours: Record<number, Tag['colour']> = {
  [refundDue]: 'orange',
  [booked]: 'green',
  [unpaid]: 'orange',
}
/** The texts are shared with reservations of chargers. They differ from those of the tabs, and `unchecked` has none. */
export const stateOf = ({ status }: Booking): Tag => ({
  text: $getChargeStatusObjreservation()[status],
  colour: stateColours[status] ?? 'grey',
})

/** For orders, for products that were bought with a booking, and for deposits. */
export const orderState = (status?: number): Tag => ({
  text: $getOrderStatusObj()[status ?? ''],
  colour: ({ 1: 'green', 2: 'red' } as const)[status as 1 | 2] ?? 'orange',
})

/** Whether the booking has begun, by the phone's clock. */
export const hasBegun = ({ startTime }: Booking, now: number) => momentOf(startTime) <= now

/** The deadline for the payment, in ms. Undefined if the server sends none. */
export function deadlineOf({ cancalTime, cancelTime }: Booking) {
  const time = cancalTime || cancelTime || null
  // Unlike `momentOf`, dayjs reads "2025/3/1T9:5" and fractions of a second on every phone.
  return dayjs(typeof time === 'string' ? time.trim() : time).valueOf() || undefined
}

/** Such as "25:01:01". Empty once the time is over. */
export function timeLeft(deadline: number, now: number) {
  const seconds = Math.floor((deadline - now) / 1000)
  if (deadline <= now) return ''
  return [seconds / 3600, (seconds / 60) % 60, seconds % 60]
    .map((part) => String(Math.floor(part)).padStart(2, '0'))
    .join(':')
}

/** The addresses of the vouchers: pictures that prove a payment. */
export function vouchersOf(booking: Vouchers) {
  const found = voucherFields.map((field) => booking[field]).find((value) => value?.length) ?? []
  return (typeof found === 'string' ? found.split(',') : found)
    .map((address) => String(address ?? '').trim())
    .filter(Boolean)
}

const path = '/omSiteApptRecord/app'

/** The user's own bookings or, for staff, those of the whole community. */
export const fetchBookings = (ofAll: boolean, status: string, currPage: number) =>
  load<Rows<Booking>>(`${path}/${ofAll ? 'listAdmin' : 'list'}`, { currPage, pageSize: 10, status })

/** If the record lacks its community, it gets the one from the request. */
export async function fetchBooking(
  { id, communityId = '' }: Partial<Record<'id' | 'communityId', number | string>>,
  isShowLoading = false,
) {
  const answer = await request<Booking>(`${path}/getById`, { id, communityId }, { isShowLoading })
  if (answer.code === 0 && answer.data) answer.data.communityId ||= communityId
  return answer
}

const post = (operation: string, fields: Record<string, unknown>) =>
  request(`${path}/${operation}`, fields, { method: 'POST' })

export const cancelBooking = ({ id, communityId = '' }: Booking, remake: string) =>
  post('cancel', { id, communityId, remake })

/** Ends the booking early, so that staff can inspect the space. */
export const endUse = ({ id, communityId }: Booking) =>
  post('triggerInspection', { communityId, inspectorId: $getUserInfo()?.id, recordId: id })

export const takeCash = ({ id }: Booking, payFee: string, remark: string) =>
  post('payOmSiteByRecordId', {
    recordId: id,
    payPlat: cash,
    payType: cash,
    payFee: payFee || undefined,
    remark: remark || undefined,
  })

export const refund = ({ id, communityId = '' }: Booking, refundFee: number, remark: string) =>
  post('processRefund', { communityId, recordId: id, refundFee, remark })

export const sendInspection = ({ id, communityId }: Booking, photos: ChosenPicture[], remark: string) =>
  post('uploadInspection', {
    inspectorId: '',
    recordId: id,
    communityId,
    imagesBase64: photos.map(({ imageBase64 }) => imageBase64),
    remark,
  })

export const maxVouchers = 3
export const asPhotos = (booking: Booking): ChosenPicture[] =>
  vouchersOf(booking)
    .slice(0, maxVouchers)
    .map((imagePath) => ({ imagePath, imageBase64: '' }))

const pause = 300
const uploadTime = 60_000

/**
 * Replaces the vouchers of a booking. Photos are uploaded one by one, and if one fails, the others continue. Returns
 * `undefined` if the user signs out, otherwise: `failureReasons`; `message`, the text to show after a single
 * upload or a mere removal; the current booking; and the photos to show, which are those on the server and those to send
 * again.
 */
export async function replaceVouchers(booking: Booking, photos: readonly ChosenPicture[]) {
  const before = vouchersOf(booking)
  const shown = photos.map(({ imagePath }) => imagePath)
  const removed = asPhotos(booking).flatMap(({ imagePath }) => (shown.includes(imagePath) ? [] : [imagePath]))
  const newPhotos = photos.filter(({ imagePath }) => !before.includes(imagePath))
  const fields = {
    communityId: booking.communityId ?? '',
    recordId: booking.id,
    removeImageUrls: removed.join(),
  }
  const send = (files?: HttpFile[]) =>
    request(`${path}/uploadPaymentVoucher`, fields, {
      method: 'POST',
      files,
      timeout: files && uploadTime,
      hasCallback: true,
    })

  let message = ''
  const failures = await sendEach(
    // Without new photos, there may still be some to remove.
    newPhotos.length ? newPhotos : [undefined],
    async (photo, position) => {
      if (!photo) {
        const answer = await send()
        message = answer.msg
        return answer
      }
      const file = await readPicture(photo.imagePath)
      return send([{ name: 'paymentVoucherImg', file, fileName: `voucher${position}.jpg` }])
    },
    pause,
  )
  if (!failures) return
  const failureReasons = failures.map(({ item, position, msg }) =>
    item
      ? `${$t('files', '文件')}${position}:${msg || $t('upload_failed', '上传失败')}`
      : msg || $t('operate_failed', '提交失败'),
  )
  if (newPhotos.length === 1 && failures[0]) message = failures[0].msg || $t('upload_failed', '上传失败')
  const failed = failures.flatMap(({ item }) => item ?? [])
  const { code, data } = await fetchBooking(booking)
  const latest = code === 0 && data ? data : booking
  // If the server still has photos that the user has removed, don't show them again. The next attempt removes them.
  const remaining = asPhotos(latest).filter(({ imagePath }) => !removed.includes(imagePath))
  return { failureReasons, message, booking: latest, photos: [...remaining, ...failed] }
}
