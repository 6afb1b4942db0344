// Shared spaces as the server tells of them: what they are, cost and offer, and when they are taken.
import { $getCurrencySymbol } from '@/common/edition'
import { pattern } from '@/common/format'
import type { Rows } from '@/components'
import type { Discount } from '@/components/CouponCard.vue'
import { readAddress, readRecord, type Query } from '@/navigation'
import { $getUserToken, currentCommunity } from '@/records'
import { ask, listOf, type Answer } from '@/request'
import { uniEnvConfigParams } from '@/settings'

type Amount = string | number | null

/** Moments are texts, "YYYY-MM-DD HH:mm:ss", and compare as such. */
export interface Span {
  startTime: string
  endTime: string
}

/** One of the times at which a space is let as a whole. */
export interface Period extends Partial<Record<keyof Span, string | null>> {
  /** "ABLE": it can be booked. */
  type?: string
  title?: string
  discountRate?: Amount
}

interface BookingConfig {
  /** 1 and 2: the periods below, else any start and duration. */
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
  /** A scanned code may name a space of another community than the user's. */
  communityId?: number | string
  name: string
  /** Addresses, joined by ",". */
  photo?: string
  useStatusEnum?: number
  tagArray?: string[]
  expectEndTime?: string
  cantApptTime?: Span[]
  ableApptTime?: Period[]
  omSiteApptConfig?: BookingConfig
}

export const noPicture = `${uniEnvConfigParams.fileServer}/app/file/no-picture.png`
export const picturesOf = (addresses?: string | null) => addresses || noPicture

const mostShown = 9999

/** An amount that can be shown, with its sign; nothing for any other value. */
export function amountText(value: unknown, sign = $getCurrencySymbol()) {
  const isGiven = value !== undefined && value !== null && value !== ''
  const amount = Number(value)
  return isGiven && amount >= 0 && amount <= mostShown ? `${sign}${(value as Amount) || '0.00'}` : undefined
}

/** Whether the space is let by fixed periods. */
export const hasPeriods = ({ omSiteApptConfig }: Venue) =>
  [1, 2].includes(Number(omSiteApptConfig?.calcMode) || 1)

export function periodsOf(venue: Venue): Period[] {
  if (!hasPeriods(venue)) return []
  const given = venue.ableApptTime?.length ? venue.ableApptTime : venue.omSiteApptConfig?.ableApptTime
  return Array.isArray(given) ? given : []
}

/** The id in the code of a space: its digits, or four bytes in hexadecimal digits, the lowest first. */
export function venueIdOf(code: string) {
  // A line break after the digits would make them hexadecimal ones, those of another space.
  const text = code.trim()
  if (/^\d+$/.test(text)) return text
  const pairs = text.split('/')[0]!.slice(0, 8).slice(0, -2).match(/..?/g) ?? []
  if (!pairs.length || pairs.some((pair) => !/^[\da-f]+$/i.test(pair))) return
  const digits = pairs.map((pair) => pair.padStart(2, '0')).reverse()
  return String(parseInt(digits.join(''), 16))
}

function linkIn(q: string): Partial<Query> {
  try {
    return readAddress(q.includes('?') ? q : decodeURIComponent(q)).query
  } catch {
    return {}
  }
}

/** The space that the page was opened for. A code that another app has handed over with the link comes first. */
export function openedVenue({ id, siteId, scene, q, extraData }: Partial<Query>) {
  const handed = readRecord<{ siteId?: unknown }>(extraData)?.siteId
  if (handed) return venueIdOf(String(handed))
  if (scene) return venueIdOf(scene)
  if (!q || q === 'undefined') return id || siteId
  const link = linkIn(q)
  return venueIdOf(link.scene || link.siteId || '')
}

const quietly = { isShowLoading: false }

/** Those of the current community; the day is "MM.DD". */
export const fetchVenues = (date: string, currPage: number) =>
  ask<Rows<Venue>>(
    '/omSite/web/list',
    { date, communityId: currentCommunity()?.id ?? '', currPage, pageSize: 10 },
    quietly,
  )

export const fetchVenue = (id: number | string) =>
  ask<Venue>('/omSite/web/getById', { id }, { method: 'POST', ...quietly })

/** When a space that is let by the hour is taken. The server tells of it in records, or in pairs of moments. */
export async function fetchTaken(siteId: number): Promise<Answer<Span[]>> {
  const answer = await listOf(
    ask<(Span | [start: string, end: string])[]>(
      '/omSite/app/getCantApptTime',
      { siteId },
      { method: 'POST', ...quietly },
    ),
  )
  const data = answer.data.map((one) => (Array.isArray(one) ? { startTime: one[0], endTime: one[1] } : one))
  return { ...answer, data }
}

/** What can be had with a booking. */
export interface Product {
  id: number
  title: string
  images?: string
  price?: Amount
  num?: number
}

export const fetchProducts = (siteId: string) =>
  ask<{ list?: Product[] }>(
    '/omProductTgLink/app/listBySite',
    { pageSize: 1000, currPage: 1, siteId },
    quietly,
  )

export interface Coupon extends Discount {
  id: number
  /** 0: not for this booking, for a reason. */
  isUsable?: number
  unusableReason?: string
  ownerName?: string
  /** 1: good for one use. */
  useType?: number
  invaildTime?: string
  useAmont?: Amount
  useTimeSec?: number
}

export const isUsable = ({ isInvaild, isUsable }: Coupon) => Number(isInvaild) !== 1 && isUsable !== 0

export const fetchCoupons = (siteId: string) =>
  ask<{ list?: Coupon[]; totalCount?: number }>(
    '/prefCoupon/app/listOmSite',
    { siteId, isInvaild: 0, pageSize: 1000 },
    quietly,
  )

/** What the user has chosen: the price belongs to it, and so does the booking. The time may still be open. */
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

/** The server reads these two as a whole, and the user's token from the address. */
export const asRecord = { 'content-type': 'application/json' }
export const withToken = (path: string) => `${path}?accessToken=${encodeURIComponent($getUserToken())}`

export const wishFields = ({ siteId, couponIds, products, startTime }: Wish) => ({
  siteId,
  couponIds,
  startTime: startTime ?? pattern(new Date(), 'yyyy-MM-dd HH:mm:ss'),
  omServiceProductOrderDto: {
    omServiceProductList: products.map(({ id, price, num }) => ({ productId: id, fee: price, num })),
  },
})

export const momentOf = (text: string) => new Date(text.replaceAll('-', '/')).getTime()
export const minutesOf = ({ startTime, endTime }: Span) =>
  Math.floor((momentOf(endTime) - momentOf(startTime)) / 60_000)

export const fetchQuote = (wish: Wish) =>
  ask<Quote>(
    withToken('/omSite/app/getOmSiteAndServiceInfo'),
    { ...wishFields(wish), apptMin: wish.endTime ? minutesOf(wish as Span) : 0 },
    { method: 'POST', header: asRecord, ...quietly },
  )
