// Shared spaces with their free times, prices and bookings.
import { createStore, newId } from './state.ts'
import { timeText } from './time.ts'

interface Span {
  /** "YYYY-MM-DD HH:mm:ss". */
  startTime: string
  endTime: string
}

export interface Venue {
  id: number
  communityId: string
  name: string
  photo: string
  useStatusEnum: number
  tagArray: string[]
  /** 1 and 2: users book fixed slots. Any other: they choose start and duration. */
  calcMode: number
  firstMin: number
  firstFee: string
  timeOutPerMin: number
  timeOutPerFee: string
  depositFee: string
  cancelOrderMin: number
}

export interface Booking extends Span {
  id: number
  userId: string
  communityId: string
  siteId: number
  siteName: string
  photo: string
  status: number
  duration: string
  createTime: string
  cancalTime?: string
  fee: string
  payFee: string
  discountFee: string
  payPlat: number
  omSiteServiceOrders: Product[]
  deposit?: { status: number }
  depositFee: string
  returnFee?: string
  returnFeeTime?: string
  /** Addresses, separated by commas. */
  paymentVoucherImg: string
  inspectionTime?: string
  inspectorName?: string
  inspectionRemark?: string
  inspectionImgs?: string
  tempPwd: string
  tempCode: string
  orderNo: string
  payTime: string
}

interface Product {
  id: number
  title: string
  images: string
  price: string
  num?: number
  payFee?: string
  status?: number
}

export const [refundDue, booked, cancelled, over, unpaid, unchecked] = [1, 6, 7, 8, 9, 11] as const

const minute = 60_000
const day = 24 * 60 * minute
const moment = (text: string) => new Date(text.replace(' ', 'T')).getTime()
const inMinutes = (minutes: number) => timeText(new Date(Date.now() + minutes * minute))
/** A time of day, `days` from today. */
const at = (days: number, time: string) =>
  `${timeText(new Date(Date.now() + days * day)).slice(0, 10)} ${time}:00`
const money = (yuan: number) => yuan.toFixed(2)

const photo = (title: string, line = '') => `/app/sample/venue.png?${new URLSearchParams({ title, line })}`

const plain = {
  calcMode: 3,
  firstMin: 60,
  firstFee: '30.00',
  timeOutPerMin: 30,
  timeOutPerFee: '15.00',
  depositFee: '0.00',
  cancelOrderMin: 0,
}
const halls = [
  {
    ...plain,
    name: '多功能会议室',
    tagArray: ['投影', '可容纳20人'],
    useStatusEnum: 5,
    depositFee: '200.00',
    cancelOrderMin: 120,
  },
  {
    ...plain,
    name: '羽毛球场1号',
    tagArray: ['室内', '木地板'],
    useStatusEnum: 6,
    calcMode: 1,
    firstMin: 180,
    firstFee: '60.00',
    cancelOrderMin: 60,
  },
  {
    ...plain,
    name: '路演厅',
    tagArray: ['舞台', '可容纳80人', '音响'],
    useStatusEnum: 6,
    calcMode: 2,
    firstFee: '120.00',
    timeOutPerFee: '60.00',
  },
  { ...plain, name: '共享阅览室', tagArray: [], useStatusEnum: 7, firstFee: '0.00', timeOutPerFee: '0.00' },
]
const desks = Array.from({ length: 96 }, (_, at) => ({
  ...plain,
  name: `共享工位 ${String.fromCharCode(65 + Math.floor(at / 24))}${String((at % 24) + 1).padStart(2, '0')}`,
  tagArray: ['靠窗', '安静区', '升降桌'].slice(at % 3),
  useStatusEnum: at % 4 ? 6 : 5,
  firstFee: '10.00',
  timeOutPerFee: '5.00',
}))

const sampleVenues = (): Venue[] =>
  ['201', '202'].flatMap((communityId, place) =>
    [...halls, ...desks].map((venue, at) => ({
      ...venue,
      id: 41 + place * 100 + at,
      communityId,
      photo: venue.name.startsWith('共享') ? '' : `${photo(venue.name)},${photo(venue.name, '内景')}`,
    })),
  )

export const products: Product[] = [
  '矿泉水',
  '茶歇',
  '投影翻页笔',
  '白板',
  '羽毛球',
  '毛巾',
  '咖啡',
  '果盘',
  '话筒',
  '桌签',
  '打印',
  '插线板',
].map((title, at) => ({
  id: 301 + at,
  title,
  images: `/app/sample/goods.png?${new URLSearchParams({ title })}`,
  price: money(3 + at * 4.5),
}))

const coupon = {
  isInvaild: 0,
  isUsable: 1,
  unusableReason: '',
  ownerName: '',
  useType: 1,
  invaildTime: '2099-12-31 23:59:59',
}
export const coupons = [
  { ...coupon, id: 501, disType: 1, disAmont: '10.00', useAmont: '0.00' },
  { ...coupon, id: 502, disType: 2, disRate: 0.8, ownerName: '河畔咖啡', invaildTime: '' },
  { ...coupon, id: 503, disType: 3, disTimeSec: 3600, useTimeSec: 1800, useType: 2 },
  {
    ...coupon,
    id: 504,
    disType: 1,
    disAmont: '50.00',
    useAmont: '0.00',
    isUsable: 0,
    unusableReason: '满200元可用',
  },
  { ...coupon, id: 505, disType: 4, isInvaild: 1, invaildTime: '2025-12-31 23:59:59' },
]

function sampleBookings(): Booking[] {
  const [hall, court, stage] = sampleVenues() as [Venue, Venue, Venue]
  let id = 900
  const book = (
    userId: string,
    venue: Venue,
    status: number,
    startTime: string,
    endTime: string,
    more: Partial<Booking> = {},
  ): Booking => {
    const hasDeposit = Number(venue.depositFee) > 0
    const hours = (moment(endTime) - moment(startTime)) / minute / 60
    const fee = money(hours * 30 + Number(venue.depositFee))
    id++
    return {
      id,
      userId,
      status,
      startTime,
      endTime,
      communityId: venue.communityId,
      siteId: venue.id,
      siteName: venue.name,
      photo: venue.photo,
      duration: hours.toFixed(2),
      createTime: at(-9, '18:20'),
      fee,
      payFee: fee,
      discountFee: '0.00',
      payPlat: 1,
      omSiteServiceOrders: [],
      ...(hasDeposit && { deposit: { status: status === unpaid ? 3 : 1 } }),
      depositFee: venue.depositFee,
      paymentVoucherImg: '',
      tempPwd: String(730000 + id * 7),
      tempCode: `HV${id}-${730000 + id * 7}`,
      orderNo: `YY2026${String(id).padStart(8, '0')}`,
      payTime: status === unpaid ? '' : at(-9, '18:21'),
      ...more,
    }
  }
  const inspection = {
    inspectionTime: at(-3, '18:00'),
    inspectorName: '王强',
    inspectionRemark: '桌椅归位，设备完好。',
    inspectionImgs: `${photo('检查照片')},${photo('设备')}`,
  }
  return [
    book('1001', hall, unpaid, at(1, '14:00'), at(1, '16:00'), { cancalTime: inMinutes(30) }),
    book('1001', court, booked, at(1, '09:00'), at(1, '12:00')),
    book('1001', stage, booked, inMinutes(-30), inMinutes(90), {
      omSiteServiceOrders: [{ ...products[1]!, num: 2, payFee: '15.00', status: 1 }],
    }),
    book('1001', hall, unchecked, at(-1, '10:00'), at(-1, '11:30')),
    book('1001', hall, refundDue, at(-3, '14:00'), at(-3, '17:00'), inspection),
    book('1001', hall, over, at(-6, '14:00'), at(-6, '15:00'), {
      ...inspection,
      deposit: { status: 2 },
      returnFee: '200.00',
      returnFeeTime: at(-5, '10:00'),
    }),
    book('1001', court, cancelled, at(-7, '09:00'), at(-7, '12:00')),
    book('1105', court, unpaid, at(2, '09:00'), at(2, '12:00'), {
      payPlat: 3,
      cancalTime: at(1, '23:00'),
      paymentVoucherImg: [1, 2, 3, 4].map((at) => photo('凭证', String(at))).join(),
    }),
    book('1105', hall, booked, at(2, '10:00'), at(2, '12:00')),
    book('1105', hall, refundDue, at(-2, '19:00'), at(-2, '21:00'), inspection),
    ...Array.from({ length: 19 }, (_, step) =>
      book('1001', court, over, at(-10 - step, '09:00'), at(-10 - step, '12:00')),
    ),
  ]
}

export const spaces = createStore(() => ({ venues: sampleVenues(), bookings: sampleBookings() }))

export const findVenue = (id: unknown) => spaces.venues.find((venue) => venue.id === Number(id))

/** All bookings, brought up to date: unpaid ones expire, and used spaces wait for their inspection. */
export function bookings() {
  const now = timeText(new Date())
  for (const row of spaces.bookings) {
    if (row.status === unpaid && row.cancalTime! <= now) row.status = cancelled
    if (row.status === booked && row.endTime <= now) row.status = unchecked
  }
  return spaces.bookings
}

export const findBooking = (id: unknown) => bookings().find((row) => row.id === Number(id))

/** The times when a space can't be booked. */
export function takenTimes({ id, name }: Venue): Span[] {
  const held = bookings().filter((row) => row.siteId === id && [booked, unpaid].includes(row.status as 6))
  const cleaning = name.startsWith('多功能') ? [{ startTime: at(1, '18:00'), endTime: at(1, '20:00') }] : []
  const inUse =
    name.startsWith('共享工位') && id % 4
      ? [{ startTime: at(id % 3, '09:30'), endTime: at(id % 3, `${11 + (id % 7)}:10`) }]
      : []
  return [...held, ...cleaning, ...inUse].map(({ startTime, endTime }) => ({ startTime, endTime }))
}

const overlap = (one: Span, other: Span) => one.startTime < other.endTime && other.startTime < one.endTime

/** The fixed slots of today and the next two days. */
function slots(venue: Venue) {
  if (venue.calcMode > 2) return []
  const titles = venue.calcMode === 1 ? ['上午场', '下午场', '晚场', '通宵场'] : []
  const taken = takenTimes(venue)
  const now = timeText(new Date())
  return [0, 1, 2].flatMap((days) =>
    [
      ['09:00', '12:00'],
      ['14:00', '17:00'],
      ['19:00', '21:00'],
      ['22:00', '02:00'],
    ].map(([begin, end], place) => {
      const span = { startTime: at(days, begin!), endTime: at(end! < begin! ? days + 1 : days, end!) }
      const type = taken.some((one) => overlap(one, span))
        ? 'APPT_RECORD'
        : span.startTime <= now
          ? 'NON_OPERATING'
          : place === 3 && days === 2
            ? 'NON_OPEN'
            : 'ABLE'
      return {
        ...span,
        type,
        title: titles[place] ?? '',
        discountRate: place === 1 ? 0.8 : place === 3 ? 0 : 'none',
      }
    }),
  )
}

/** A space in the form that the app reads. */
export function venueRecord(venue: Venue) {
  const {
    communityId,
    calcMode,
    firstMin,
    firstFee,
    timeOutPerMin,
    timeOutPerFee,
    depositFee,
    cancelOrderMin,
    ...shown
  } = venue
  const taken = takenTimes(venue)
  const now = timeText(new Date())
  const current = taken.find(({ startTime, endTime }) => startTime <= now && now < endTime)
  return {
    ...shown,
    communityId,
    cantApptTime: taken,
    ableApptTime: [],
    expectEndTime: current?.endTime.slice(0, 16),
    omSiteApptConfig: {
      calcMode,
      ableApptTime: slots(venue),
      firstMin,
      firstFee,
      timeOutPerMin,
      timeOutPerFee,
      depositFee,
      cancelOrderMin,
    },
  }
}

export interface Wish {
  siteId: number | string
  startTime: string
  endTime?: string
  apptMin?: number
  couponIds: number[]
  omServiceProductOrderDto: { omServiceProductList: { productId: number; num: number }[] }
  remark?: string
  payPlat?: number
}

const countsOf = (wish: Wish) =>
  wish.omServiceProductOrderDto.omServiceProductList.flatMap(({ productId, num }) => {
    const product = products.find(({ id }) => id === productId)
    return product ? [{ ...product, num, payFee: money(Number(product.price) * num) }] : []
  })

/** The price of a booking, or the reason why it isn't possible. */
export function quote(wish: Wish) {
  const venue = findVenue(wish.siteId)
  if (!venue) return '场地不存在'
  const minutes = wish.apptMin ?? (moment(wish.endTime!) - moment(wish.startTime)) / minute
  const usable = coupons.filter(
    ({ id, isInvaild, isUsable }) => wish.couponIds.includes(id) && !isInvaild && isUsable,
  )
  if (usable.length < wish.couponIds.length) return '所选优惠券不可用'
  const steps = Math.max(0, Math.ceil((minutes - venue.firstMin) / venue.timeOutPerMin))
  const whole = minutes > 0 ? Number(venue.firstFee) + steps * Number(venue.timeOutPerFee) : 0
  const off = usable.reduce((left, { disType, ...worth }) => {
    const {
      disAmont = 0,
      disRate = 1,
      disTimeSec = 0,
    } = worth as { disAmont?: string; disRate?: number; disTimeSec?: number }
    const cut =
      [0, Number(disAmont), left * (1 - disRate), (disTimeSec / 3600) * Number(venue.firstFee)][disType] ??
      left
    return Math.max(0, left - cut)
  }, whole)
  const deposit = minutes > 0 ? Number(venue.depositFee) : 0
  const goods = countsOf(wish).reduce((sum, { payFee }) => sum + Number(payFee), 0)
  return {
    fee: money(whole + deposit + goods),
    payFee: money(off + deposit + goods),
    disFee: money(whole - off),
    depositFee: money(deposit),
    siteCalcInfo: {
      apptFee: money(whole),
      disFee: money(whole - off),
      fee: money(whole),
      payFee: money(off),
    },
  }
}

/** Books a space, or returns the reason why it can't. Unless it is paid, the booking expires after 15 minutes. */
export function book(userId: string, wish: Wish) {
  const price = quote(wish)
  if (typeof price === 'string') return price
  const venue = findVenue(wish.siteId)!
  const span = { startTime: wish.startTime, endTime: wish.endTime! }
  if (!(span.startTime < span.endTime)) return '请选择预约时间'
  if (span.endTime <= timeText(new Date())) return '所选时段已过'
  if (takenTimes(venue).some((one) => overlap(one, span))) return '该时段已被预约，请重新选择'
  const id = Number(newId())
  const isFree = Number(price.payFee) === 0
  const row: Booking = {
    ...span,
    id,
    userId,
    communityId: venue.communityId,
    siteId: venue.id,
    siteName: venue.name,
    photo: venue.photo,
    status: isFree ? booked : unpaid,
    duration: ((moment(span.endTime) - moment(span.startTime)) / minute / 60).toFixed(2),
    createTime: timeText(new Date()),
    cancalTime: inMinutes(15),
    fee: price.fee,
    payFee: price.payFee,
    discountFee: price.disFee,
    payPlat: Number(wish.payPlat),
    omSiteServiceOrders: countsOf(wish).map((one) => ({ ...one, status: isFree ? 1 : 3 })),
    ...(Number(price.depositFee) > 0 && { deposit: { status: 3 } }),
    depositFee: price.depositFee,
    paymentVoucherImg: '',
    tempPwd: String(100000 + ((id * 7919) % 900000)),
    tempCode: `HV${id}-${(id * 7919) % 900000}`,
    orderNo: `YY2026${String(id).padStart(8, '0')}`,
    payTime: '',
  }
  spaces.bookings.unshift(row)
  return row
}

export function settle(row: Booking, payPlat = row.payPlat) {
  row.status = booked
  row.payPlat = payPlat
  row.payTime = timeText(new Date())
  if (row.deposit) row.deposit.status = 1
  for (const one of row.omSiteServiceOrders) one.status = 1
}

export function refundDeposit(row: Booking, amount: number) {
  row.returnFee = money(amount)
  row.returnFeeTime = timeText(new Date())
  if (row.deposit) row.deposit.status = 2
}
