// Shared spaces: their records, prices, products and coupons, and the times at which they are booked.
import { $getCurrencySymbol } from '@/common/edition'
import { momentOf, numberInScannedCode, secondText, valuesInScannedLink } from '@/common/format'
import type { Rows } from '@/components'
import type { Discount } from '@/components/CouponCard.vue'
import { readRecord, type Query } from '@/navigation'
import { $getUserToken, currentCommunity } from '@/records'
import { listOf, load, type Answer } from '@/request'

type Amount = string | number | null

/** Times are "YYYY-MM-DD HH:mm:ss", so they can be compared as strings. */
export interface Span {
  startTime: string
  endTime: string
}

/** A fixed period for which a space can be booked. */
export interface Period extends Partial<Record<keyof Span, string | null>> {
  /** "ABLE": it can be booked. */
  type?: string
  title?: string
  discountRate?: Amount
}

interface BookingConfig {
  /** 1, 2 or missing: users book one of the fixed periods. Otherwise, they choose any start and duration. */
  calcMode?: number
  ableApptTime?: Period[]
  firstMin?: Amount
  firstFee?: Amount
  timeOutPerFee?: Amount
  timeOutPerMin?: Amount
  depositFee?: Amount
  cancelOrderMin?: number
}

export interface Venue {
  id: number
  /** May differ from the current community if the user has scanned the code of the space. */
  communityId?: number | string
  name: string
  /** Addresses, joined with ",". */
  photo?: string
  useStatusEnum?: number
  tagArray?: string[]
  expectEndTime?: string
  cantApptTime?: Span[]
  ableApptTime?: Period[]
  omSiteApptConfig?: BookingConfig
}

const mostShown = 9999

/** An amount from 0 to 9999 with the currency sign, otherwise `undefined`. */
export function amountTextInRange(value: unknown, sign = $getCurrencySymbol()) {
  const isGiven = value !== undefined && value !== null && value !== ''
  const amount = Number(value)
  return isGiven && amount >= 0 && amount <= mostShown ? `${sign}${(value as Amount) || '0.00'}` : undefined
}

/** Whether users book a fixed period, rather than choosing any time. */
export const hasPeriods = ({ omSiteApptConfig }: Venue) =>
  [1, 2].includes(Number(omSiteApptConfig?.calcMode) || 1)

export function periodsOf(venue: Venue): Period[] {
  if (!hasPeriods(venue)) return []
  const periods = venue.ableApptTime?.length ? venue.ableApptTime : venue.omSiteApptConfig?.ableApptTime
  return Array.isArray(periods) ? periods : []
}

/** The id of the space for which the page was opened. `extraData` comes from another app, and takes precedence. */
export function openedVenue({ id, siteId, scene, q, extraData }: Partial<Query>) {
  const handed = readRecord<{ siteId?: unknown }>(extraData)?.siteId
  if (handed) return numberInScannedCode(String(handed))
  if (scene) return numberInScannedCode(scene)
  if (!q || q === 'undefined') return id || siteId
  const link = valuesInScannedLink(q)
  return numberInScannedCode(link.scene || link.siteId || '')
}

/** The spaces of the current community. `date` is "MM.DD". */
export const fetchVenues = (date: string, currPage: number) =>
  load<Rows<Venue>>('/omSite/web/list', {
    date,
    communityId: currentCommunity()?.id ?? '',
    currPage,
    pageSize: 10,
  })

export const fetchVenue = (id: number | string) =>
  load<Venue>('/omSite/web/getById', { id }, { method: 'POST' })

/** When a space without fixed periods is booked. The server sends records or pairs of times. */
export async function fetchBookedTimes(siteId: number): Promise<Answer<Span[]>> {
  const answer = await listOf(
    load<(Span | [start: string, end: string])[]>(
      '/omSite/app/getCantApptTime',
      { siteId },
      { method: 'POST' },
    ),
  )
  const data = answer.data.map((one) => (Array.isArray(one) ? { startTime: one[0], endTime: one[1] } : one))
  return { ...answer, data }
}

/** Something that the user can buy with a booking. */
export interface Product {
  id: number
  title: string
  images?: string
  price?: Amount
  num?: number
}

export const fetchProducts = (siteId: string) =>
  load<{ list?: Product[] }>('/omProductTgLink/app/listBySite', { pageSize: 1000, currPage: 1, siteId })

export interface Coupon extends Discount {
  id: number
  /** 0: not for this booking. `unusableReason` says why. */
  isUsable?: number
  unusableReason?: string
  ownerName?: string
  /** 1: for a single use. */
  useType?: number
  invaildTime?: string
  useAmont?: Amount
  useTimeSec?: number
}

export const isUsable = ({ isInvaild, isUsable }: Coupon) => Number(isInvaild) !== 1 && isUsable !== 0

/** Also loads coupons that the user can't choose: see `isUsable`. */
export const fetchCoupons = (siteId: string) =>
  load<{ list?: Coupon[]; totalCount?: number }>('/prefCoupon/app/listOmSite', {
    siteId,
    isInvaild: 0,
    pageSize: 1000,
  })

/** What the user has chosen, both for the price and for the booking. The time may still be missing. */
export interface Wish extends Partial<Span> {
  siteId: string
  couponIds: number[]
  products: Product[]
}

export interface Quote {
  fee?: Amount
  payFee?: Amount
  disFee?: Amount
  depositFee?: Amount
  siteCalcInfo?: { apptFee?: Amount; disFee?: Amount }
}

/** For the two requests that send JSON. The server reads their access token from the address. */
export const jsonHeader = { 'content-type': 'application/json' }
export const withToken = (path: string) => `${path}?accessToken=${encodeURIComponent($getUserToken())}`

export const wishFields = ({ siteId, couponIds, products, startTime }: Wish) => ({
  siteId,
  couponIds,
  startTime: startTime ?? secondText(),
  omServiceProductOrderDto: {
    omServiceProductList: products.map(({ id, price, num }) => ({ productId: id, fee: price, num })),
  },
})

export const minutesOf = ({ startTime, endTime }: Span) =>
  Math.floor((momentOf(endTime) - momentOf(startTime)) / 60_000)

export const fetchQuote = (wish: Wish) =>
  load<Quote>(
    withToken('/omSite/app/getOmSiteAndServiceInfo'),
    { ...wishFields(wish), apptMin: wish.endTime ? minutesOf(wish as Span) : 0 },
    { method: 'POST', header: jsonHeader },
  )
