// The sample car parks: lanes, parked cars, fees, and the coupons that shops give out.
import { createStore } from './state.ts'
import { timeText } from './time.ts'

const minute = 60_000
const hour = 60 * minute
const day = 24 * hour

export interface Lane {
  id: string
  devSn: string
  name: string
  communityId: string
  /** 1 entry, 2 exit. */
  inOutType: number
  status: number
  inAreaId: string
  inAreaName: string
  outAreaId: string
  outAreaName: string
  /** Whether cars without plates may use it. */
  admitsNoPlate: boolean
  /** The last plate that the lane's camera has read. */
  carNo?: string
}

export interface ParkedCar {
  id: string
  recordNo: string
  carNo: string
  /** The driver's id, for a car without a plate. */
  openId?: string
  communityId: string
  carType: number
  carNoType: number
  inTime: string
  inDeviceName: string
  areaName: string
  inImg: string
  remark: string
  /** The total paid so far, and the time of the last payment in ms. */
  paidFee: number
  paidAt: number
}

export interface CouponTemplate {
  id: string
  communityId: string
  disType: number
  disAmont?: string
  disRate?: number
  disTimeSec?: number
  ownName: string
  couponInvalidType: number
  invaildTime?: string
  invaildTimeSec?: number
  grantCount: number
  totalGrantCount: number
  grantAmont?: number
  totalGrantAmont?: number
}

export interface Coupon {
  id: string
  templateId: string
  communityId: string
  owner: string
  disType: number
  disAmont?: string
  disRate?: number
  disTimeSec?: number
  useType: number
  useAmont: string
  invaildTime: string
  isInvaild: number
  isUse: number
}

const lane = { status: 1, inAreaId: '', inAreaName: '', outAreaId: '', outAreaName: '', admitsNoPlate: false }
const ground = { inAreaId: '3101', inAreaName: '地面停车区' }
const left = { outAreaId: '3101', outAreaName: '地面停车区' }

const lanes = (): Lane[] => [
  { ...lane, ...ground, id: '3001', devSn: '2100000001', name: '东门入口', communityId: '201', inOutType: 1 },
  {
    ...lane,
    ...left,
    id: '3002',
    devSn: '2100000002',
    name: '东门出口',
    communityId: '201',
    inOutType: 2,
    carNo: '粤B12345',
  },
  {
    ...lane,
    ...ground,
    id: '3003',
    devSn: '2100000003',
    name: '西门无牌车入口',
    communityId: '201',
    inOutType: 1,
    admitsNoPlate: true,
  },
  {
    ...lane,
    ...left,
    id: '3004',
    devSn: '2100000004',
    name: '西门无牌车出口',
    communityId: '201',
    inOutType: 2,
    admitsNoPlate: true,
  },
  {
    ...lane,
    ...left,
    id: '3005',
    devSn: '2100000005',
    name: '南门出口',
    communityId: '201',
    inOutType: 2,
    status: 0,
  },
]

/** The prices and labels of monthly cards. */
export const cardPrices = {
  cardMonthType: 0,
  defaultCardFee: '150',
  cardSetMeal: JSON.stringify({
    '3801': { name: '业主套餐', cardFee: '120' },
    '3802': { name: '商户套餐', cardFee: '199.9' },
  }),
  cardTagsArray: ['业主', '商户', '员工'],
}

export const areas = [
  { id: '3101', name: '地面停车区' },
  { id: '3102', name: '地下一层' },
]

const parkedCar = (id: number, carNo: string, stay: number, details: Partial<ParkedCar> = {}): ParkedCar => ({
  id: String(id),
  recordNo: `IN${id}`,
  carNo,
  communityId: '201',
  carType: 1,
  carNoType: 1,
  inTime: timeText(new Date(Date.now() - stay)),
  inDeviceName: '东门入口',
  areaName: '地面停车区',
  inImg: `/app/sample/car.png?${new URLSearchParams({ title: carNo })}`,
  remark: '',
  paidFee: 0,
  paidAt: 0,
  ...details,
})

const templates = (): CouponTemplate[] => [
  {
    id: '3301',
    communityId: '201',
    disType: 1,
    disAmont: '5.00',
    ownName: '枫林超市',
    couponInvalidType: 2,
    invaildTimeSec: 86400,
    grantCount: 48,
    totalGrantCount: 50,
    grantAmont: 240,
    totalGrantAmont: 250,
  },
  {
    id: '3302',
    communityId: '201',
    disType: 2,
    disRate: 0.85,
    ownName: '枫林超市',
    couponInvalidType: 1,
    invaildTime: '2099-12-31 23:59:59',
    grantCount: 20,
    totalGrantCount: 20,
  },
  {
    id: '3303',
    communityId: '201',
    disType: 3,
    disTimeSec: 5400,
    ownName: '晨光咖啡',
    couponInvalidType: 0,
    grantCount: 1,
    totalGrantCount: 30,
  },
  {
    id: '3304',
    communityId: '201',
    disType: 4,
    ownName: '晨光咖啡',
    couponInvalidType: 2,
    invaildTimeSec: 7200,
    grantCount: 0,
    totalGrantCount: 5,
  },
]

const issue = (
  id: number,
  template: CouponTemplate,
  owner: string,
  details: Partial<Coupon> = {},
): Coupon => ({
  id: String(id),
  templateId: template.id,
  communityId: template.communityId,
  owner,
  disType: template.disType,
  disAmont: template.disAmont,
  disRate: template.disRate,
  disTimeSec: template.disTimeSec,
  useType: 1,
  useAmont: '0.00',
  invaildTime: expiry(template),
  isInvaild: 0,
  isUse: 0,
  ...details,
})

function expiry({ couponInvalidType, invaildTime, invaildTimeSec = 0 }: CouponTemplate) {
  if (couponInvalidType === 1) return invaildTime!
  return couponInvalidType === 2 ? timeText(new Date(Date.now() + invaildTimeSec * 1000)) : ''
}

function issued(): Coupon[] {
  const [amount, rate, time, full] = templates() as [
    CouponTemplate,
    CouponTemplate,
    CouponTemplate,
    CouponTemplate,
  ]
  return [
    issue(3401, amount, '粤B12345'),
    issue(3402, rate, '粤B12345', { useType: 2, useAmont: '3.00' }),
    issue(3403, time, '粤B12345', { isInvaild: 1, invaildTime: '2026-01-31 23:59:59' }),
    issue(3404, full, '粤B66666'),
    issue(3405, amount, '粤A88888', { isUse: 1, isInvaild: 1, invaildTime: '2026-02-01 12:00:00' }),
  ]
}

const places = ['枫林小区停车场', '河畔科技园停车场', '中心广场停车场', '星河路停车场', '体育馆停车场']
const parks = Array.from({ length: 23 }, (_, at) => ({
  id: String(3201 + at),
  name: places[at] ?? `滨河大道${at}号停车场`,
  address: `深圳市南山区滨河大道${100 + at * 8}号`,
  lat: String(22.53 + at / 500),
  longt: String(113.94 + at / 400),
  lots: [86, 12, 0, 31, 30][at % 5]!,
  communityId: ['201', '202'][at] ?? '',
}))

export const carPark = createStore(() => ({
  parks,
  lanes: lanes(),
  cars: [
    parkedCar(3501, '粤B12345', 3 * hour + 20 * minute),
    parkedCar(3502, '粤B00001', 5 * minute),
    parkedCar(3503, '粤BD66666', 2 * hour, { carNoType: 5 }),
    parkedCar(3504, '粤B66666', 27 * hour, { carType: 2 }),
  ],
  templates: templates(),
  coupons: issued(),
  nextId: 3601,
}))

export const findCar = (carNo = '', communityId = '') =>
  carPark.cars.find(
    (car) =>
      !!carNo &&
      (car.carNo === carNo || car.openId === carNo) &&
      (!communityId || car.communityId === communityId),
  )

/** How many minutes a driver has to leave after paying. */
export const payFreeMin = 15
const freeOfCharge = 15 * minute
const perHour = 5
const perDay = 40

const money = (amount: number) => Math.max(0, amount).toFixed(2)

function duration(length: number) {
  const [days, hours, minutes] = [length / day, (length % day) / hour, (length % hour) / minute].map(
    Math.floor,
  )
  return `${days ? `${days}天` : ''}${hours ? `${hours}小时` : ''}${minutes}分钟`
}

const priceOf = (length: number) =>
  Math.floor(length / day) * perDay + Math.min(perDay, Math.ceil((length % day) / hour) * perHour)

function discount(coupon: Coupon, fee: number, stay: number) {
  if (coupon.isInvaild || coupon.isUse) return 0
  if (coupon.disType === 1) return Math.min(fee, Number(coupon.disAmont))
  if (coupon.disType === 2) return fee * (1 - coupon.disRate!)
  if (coupon.disType === 3) return fee - Math.min(fee, priceOf(Math.max(0, stay - coupon.disTimeSec! * 1000)))
  return fee
}

/** The fee if the car leaves now and uses these coupons. */
export function exitFee(car: ParkedCar, couponIds = '') {
  const stay = Date.now() - Date.parse(car.inTime.replace(' ', 'T'))
  const isFree = stay <= freeOfCharge || Date.now() - car.paidAt < payFreeMin * minute
  const fee = isFree ? 0 : Math.max(0, priceOf(stay) - car.paidFee)
  const chosen = couponIds.split(',')
  const coupons = carPark.coupons
    .filter(({ owner, isUse }) => owner === car.carNo && !isUse)
    .map((coupon) => ({
      coupon,
      disFee: money(discount(coupon, fee, stay)),
      isSelect: chosen.includes(coupon.id) ? 1 : 0,
    }))
  const off = coupons.reduce((sum, { isSelect, disFee }) => sum + isSelect * Number(disFee), 0)
  const { openId: _, remark: _remark, paidFee: _fee, paidAt: _at, ...parkInParkRecord } = car
  const start = Date.parse(car.inTime.replace(' ', 'T'))
  const days = Array.from({ length: Math.ceil(stay / day) }, (_, at) => {
    const [from, to] = [start + at * day, Math.min(start + (at + 1) * day, Date.now())]
    return {
      calcTimePeriods: [{ startTime: timeText(new Date(from)), endTime: timeText(new Date(to)) }],
      calcSec: Math.round((to - from) / 1000),
      fee: money(priceOf(to - from)),
      calcInfo: `免费时长：${freeOfCharge / minute}分钟\n收费标准：每小时${perHour}元\n每日封顶：${perDay}元`,
    }
  })
  return {
    businessCode: 21000,
    businessMsg: '',
    carNo: car.carNo,
    parkFee: money(fee),
    payFee: money(fee - off),
    disFee: money(Math.min(fee, off)),
    parkingDuration: duration(stay),
    parkInParkRecord,
    coupons,
    areaParkingInfo: fee
      ? [
          {
            areaId: '3101',
            areaName: car.areaName,
            calcTimeDuration: duration(stay),
            areaParkFee: money(fee),
            areaCalcInfo: { dayCalcInfos: days },
          },
        ]
      : undefined,
  }
}

/** Marks the stay as paid up to now, and single-use coupons as used. */
export function settle(car: ParkedCar, couponIds = '') {
  const stay = Date.now() - Date.parse(car.inTime.replace(' ', 'T'))
  car.paidFee = priceOf(stay)
  car.paidAt = Date.now()
  for (const coupon of carPark.coupons)
    if (couponIds.split(',').includes(coupon.id) && coupon.useType === 1) coupon.isUse = 1
}

export function addCar(details: Partial<ParkedCar>) {
  const car = parkedCar(carPark.nextId++, details.carNo!, 0, details)
  carPark.cars.push(car)
  return car
}

export function removeCar(car: ParkedCar) {
  carPark.cars = carPark.cars.filter((other) => other !== car)
}

/** Gives coupons to a plate, or returns the reason why it can't. */
export function grant(template: CouponTemplate, owner: string, count: number) {
  if (!owner) return '请输入车牌号'
  if (template.grantCount < count) return '优惠券剩余数量不足'
  template.grantCount -= count
  if (template.grantAmont) template.grantAmont -= count * Number(template.disAmont)
  for (let at = 0; at < count; at++) carPark.coupons.unshift(issue(carPark.nextId++, template, owner))
}

/** The page that the QR code at each lane opens, by the lane's name. */
export const laneLinks = () =>
  Object.fromEntries(
    carPark.lanes
      .filter(({ admitsNoPlate, inOutType }) => admitsNoPlate || inOutType === 2)
      .map(({ id, communityId, name, admitsNoPlate }) => {
        const lane = new URLSearchParams({ communityId, scene: admitsNoPlate ? '5' : '2', deviceId: id })
        const code = encodeURIComponent(`https://hestrel.example/park?${lane}`)
        return [name, `/sub-package1/pages/parkHelper/payLoading?q=${code}`]
      }),
  )
