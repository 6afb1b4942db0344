// The sample charging stations, with their chargers, tariffs and orders.
import type { Person } from './people.ts'
import { createStore, newId } from './state.ts'
import { timeText } from './time.ts'

const second = 1000
const hour = 3600 * second

export const [twoWheeler, car] = [2001, 2002] as const
/** Kinds of car chargers (`carChgType`): direct and alternating current. */
export const [direct, alternating] = [0, 1] as const

export interface Station {
  id: string
  communityId: string
  name: string
  address: string
  lat: string
  longt: string
  cityCode: string
  /** 0 public, 1 private. */
  type: number
  phone: string
  remark: string
  /** Addresses, separated by commas. */
  sceneImgs: string
  tradeTimeDto: { weekDay: number[]; timeSlots: { startTime: string; endTime: string }[] }[]
  parkCalcInfo: string
}

export interface Charger {
  id: string
  devSn: string
  name: string
  communityId: string
  category: number
  carChgType?: number
  /** In watts. */
  maxPower: number
  connectionStatus: number
  modelName: string
  ipAddress: string
  firmwareVersion: string
  /** The number of ports, and the port numbers that are out of order. */
  ports: number
  broken: number[]
  /** The parking lock of the charger's bay. */
  lockId?: string
}

export interface CarTariff {
  id: string
  communityId: string
  name: string
  sharpElecFee: string
  sharpServeFee: string
  peakElecFee: string
  peakServeFee: string
  shoulderElecFee: string
  shoulderServeFee: string
  offPeakElecFee: string
  offPeakServeFee: string
  /** The periods as a JSON list, in the format of the operator's editor. `index` is the price level, see `levels`. */
  data: string
}

export interface BikeTariff {
  id: string
  communityId: string
  name: string
  /** 3: by energy, at `priceFee`. Any other: by the hour, at a rate that depends on the power. */
  type: number
  priceFee: string
  minimumFee: string
  elecFee: string
  isElecServeSplit: number
  chgEbikePowers: { startPower: number; endPower: number; hourFee: string }[]
}

export interface ChargingOrder {
  id: string
  userId: string
  orderNo: string
  deviceName: string
  devSn: string
  port: number
  deviceId: string
  communityId: string
  /** 1 waiting, 2 charging, 3 finished. */
  chargeStatus: number
  /** 1 paid, 2 refunded, 3 unpaid. */
  status: number
  chargeTimeSec?: number
  actualChargeTimeSec?: number
  power?: number
  useKwh?: number
  payScene: number
  startTime: string
  endTime?: string
  orderTime: string
  endType?: number
  chargeFee?: string
  payFee?: string
  payType?: number
  carNo: string
}

const station: Station = {
  id: '5101',
  communityId: '201',
  name: '枫林小区充电站',
  address: '深圳市南山区枫林路1号地面停车区',
  lat: '22.5405',
  longt: '113.9512',
  cityCode: '4403',
  type: 0,
  phone: '0755-00000011',
  remark: '小区东门进入后直行50米',
  sceneImgs: ['充电车棚', '快充车位']
    .map((title) => `/app/sample/banner.png?${new URLSearchParams({ title, line: '枫林小区' })}`)
    .join(),
  tradeTimeDto: [],
  parkCalcInfo: '充电期间免费停车2小时，之后每小时5元',
}

const workdays = { weekDay: [0, 1, 2, 3, 4], timeSlots: [{ startTime: '07:00:00', endTime: '22:59:59' }] }
const weekend = { weekDay: [5, 6], timeSlots: [{ startTime: '09:00:00', endTime: '17:59:59' }] }

const stations = (): Station[] => [
  station,
  {
    ...station,
    id: '5102',
    communityId: '202',
    name: '河畔科技园超充站',
    address: '广州市海珠区河畔大道88号A座负二层',
    lat: '23.1002',
    longt: '113.3251',
    cityCode: '4401',
    phone: '020-00000012',
    remark: '',
    sceneImgs: '',
    tradeTimeDto: [workdays, weekend],
    parkCalcInfo: '',
  },
  {
    ...station,
    id: '5103',
    communityId: '203',
    name: '安居公寓电动车棚',
    address: '深圳市南山区安居街6号南楼一层',
    lat: '22.5462',
    longt: '113.9448',
    phone: '',
    remark: '',
    sceneImgs: '',
    parkCalcInfo: '',
  },
  {
    ...station,
    id: '5104',
    communityId: '204',
    name: '梅园新村私桩',
    address: '深圳市福田区梅园路20号',
    lat: '22.5553',
    longt: '114.0391',
    type: 1,
    phone: '',
    remark: '车主共享，请先预约',
    sceneImgs: '',
    parkCalcInfo: '',
  },
  ...roadside(),
]

/** About 2000 stations between Shenzhen and Guangzhou, to test maps and lists with many rows. */
function roadside(): Station[] {
  const [rows, columns] = [50, 40]
  return Array.from({ length: rows * columns - 4 }, (_, at) => {
    const [row, column] = [Math.floor(at / columns), at % columns]
    return {
      ...station,
      id: String(52000 + at),
      communityId: `road-${at}`,
      name: `${row < 20 ? '深圳' : '广州'}${row + 1}号路${column + 1}号站`,
      address: `${row + 1}号路${column + 1}号`,
      lat: (22.5 + row * 0.0335 + (at % 7) * 0.002).toFixed(6),
      longt: (113.1 + column * 0.024 + (at % 5) * 0.002).toFixed(6),
      cityCode: row < 20 ? '4403' : '4401',
      type: at % 9 ? 0 : 1,
      phone: '',
      remark: '',
      sceneImgs: '',
      parkCalcInfo: '',
    }
  })
}

const charger: Charger = {
  id: '5301',
  devSn: '417',
  name: '1号充电桩',
  communityId: '201',
  category: twoWheeler,
  maxPower: 1200,
  connectionStatus: 1,
  modelName: 'HC-10',
  ipAddress: '192.0.2.41',
  firmwareVersion: '1.4.2',
  ports: 10,
  broken: [8],
}
const carCharger = { ...charger, category: car, modelName: 'HC-7K', maxPower: 7000, ports: 1, broken: [] }

const chargers = (): Charger[] => [
  charger,
  { ...charger, id: '5302', devSn: '418', name: '2号充电桩', connectionStatus: 0 },
  { ...carCharger, id: '5303', devSn: '501', name: '东区01交流桩', carChgType: alternating, lockId: '5901' },
  { ...carCharger, id: '5304', devSn: '502', name: '东区02交流桩', carChgType: alternating, ports: 2 },
  {
    ...carCharger,
    id: '5305',
    devSn: '1193046',
    name: 'A座01直流桩',
    communityId: '202',
    carChgType: direct,
    maxPower: 120_000,
    ports: 2,
  },
  { ...charger, id: '5306', devSn: '610', name: '车棚充电桩', communityId: '203', ports: 4, broken: [] },
  {
    ...carCharger,
    id: '5307',
    devSn: '620',
    name: '梅园新村私桩',
    communityId: '204',
    carChgType: alternating,
  },
  ...roadside().map(({ communityId, name }, at) => ({
    ...(at % 3 ? carCharger : charger),
    id: String(54000 + at),
    devSn: String(700_000 + at),
    name: `${name}充电桩`,
    communityId,
    carChgType: at % 3 ? at % 2 : undefined,
    maxPower: at % 3 === 0 ? 1200 : at % 2 ? 7000 : 60_000,
    ports: 2,
    broken: [],
  })),
]

/** The price levels, in the order of `index` in `CarTariff.data`. */
export const levels = ['sharp', 'peak', 'shoulder', 'offPeak'] as const

/** The hour at which each period starts, and its price level. */
const day = [
  [0, 3],
  [8, 2],
  [10, 1],
  [12, 2],
  [14, 1],
  [19, 0],
  [21, 2],
] as const
const clock = (hours: number, minutes = 0) =>
  `2026-01-01 ${String(hours).padStart(2, '0')}:${String(minutes).padStart(2, '0')}`

const carTariff = (communityId: string): CarTariff => ({
  id: `55${communityId}`,
  communityId,
  name: '汽车分时电价',
  sharpElecFee: '1.30',
  sharpServeFee: '0.50',
  peakElecFee: '1.10',
  peakServeFee: '0.50',
  shoulderElecFee: '0.70',
  shoulderServeFee: '0.50',
  offPeakElecFee: '0.30',
  offPeakServeFee: '0.50',
  data: JSON.stringify(
    day.map(([from, index], at) => ({
      startTime: clock(from),
      endTime: day[at + 1] ? clock(day[at + 1]![0] - 1, 59) : clock(23, 59),
      index,
    })),
  ),
})

const bikeTariff = (communityId: string): BikeTariff => ({
  id: `56${communityId}`,
  communityId,
  name: '电单车电价',
  type: 0,
  priceFee: '1.20',
  minimumFee: '0.10',
  elecFee: '0.68',
  isElecServeSplit: 0,
  chgEbikePowers: [
    { startPower: 0, endPower: 200, hourFee: '0.25' },
    { startPower: 200, endPower: 400, hourFee: '0.35' },
    { startPower: 400, endPower: 800, hourFee: '0.60' },
  ],
})

const used = chargers().slice(0, 4)

/** A user's past orders, one every nine hours. */
const pastOrders = (userId: string, count: number): ChargingOrder[] =>
  Array.from({ length: count }, (_, at) => {
    const { id: deviceId, devSn, name: deviceName, communityId, ports } = used[at % used.length]!
    const start = new Date(Date.now() - (at + 1) * 9 * hour)
    const hours = 1 + (at % 5)
    const fee = (hours * 0.35 + (at % 4) * 2).toFixed(2)
    return {
      id: `${userId}${5000 + at}`,
      userId,
      orderNo: `CD${userId}${String(20_000 + at)}`,
      deviceName,
      devSn,
      port: (at % ports) + 1,
      deviceId,
      communityId,
      chargeStatus: 3,
      status: at % 11 === 10 ? 2 : 1,
      chargeTimeSec: at % 3 ? hours * 3600 : undefined,
      actualChargeTimeSec: hours * 3600 - at,
      power: 320,
      useKwh: Number((hours * 0.32).toFixed(2)),
      payScene: 11,
      startTime: timeText(start),
      endTime: timeText(new Date(start.getTime() + hours * hour - at * second)),
      orderTime: timeText(start),
      endType: at % 3 ? 1003 : 1001,
      chargeFee: fee,
      payFee: fee,
      payType: 6,
      carNo: '',
    }
  })

export const sites = createStore(() => ({
  stations: stations(),
  chargers: chargers(),
  /** One tariff for each community that has its own. All others use the first. */
  carTariffs: ['201', '202', '203', '204'].map(carTariff),
  bikeTariffs: ['201', '202', '203', '204'].map(bikeTariff),
  /** Newest first. */
  orders: [...pastOrders('1001', 12), ...pastOrders('1002', 1000)],
  /** When and why a running charge will end, by the order's id. `at` is in ms since 1970. */
  ends: {} as Record<string, { at: number; endType: number }>,
}))

export const findStation = (communityId?: string) =>
  sites.stations.find((row) => row.communityId === communityId)
export const findCharger = (devSn?: string) => sites.chargers.find((row) => row.devSn === devSn)

/** The tariff as users' pages need it, with the price of each period. */
export function carTariffOf(communityId: string) {
  const tariff = sites.carTariffs.find((row) => row.communityId === communityId) ?? sites.carTariffs[0]!
  const now = timeText(new Date()).slice(11, 16)
  const periods = JSON.parse(tariff.data || '[]') as { startTime: string; endTime: string; index: number }[]
  return {
    ...tariff,
    chgCarTimePeriods: periods.map(({ startTime, endTime, index }) => {
      const type = levels[index]!
      const [from, to] = [startTime.slice(11, 16), endTime.slice(11, 16)]
      // A period that ends before it starts runs past midnight.
      const isWithin = from <= to ? from <= now && now <= to : from <= now || now <= to
      return {
        startTime: `2026-01-01 ${from}:00`,
        endTime: `2026-01-01 ${to}:59`,
        type,
        fee: (Number(tariff[`${type}ElecFee`]) + Number(tariff[`${type}ServeFee`])).toFixed(2),
        isCur: Number(isWithin),
      }
    }),
  }
}

export const bikeTariffOf = (communityId: string) =>
  sites.bikeTariffs.find((row) => row.communityId === communityId) ?? sites.bikeTariffs[0]!

const feeOf = (order: ChargingOrder, seconds: number) => {
  const { category } = findCharger(order.devSn)!
  if (category === car) {
    const period = carTariffOf(order.communityId).chgCarTimePeriods.find(({ isCur }) => isCur)
    return Number(period?.fee ?? 1) * (order.useKwh ?? 0)
  }
  if (seconds < 120) return 0
  const { hourFee } = bikeTariffOf(order.communityId).chgEbikePowers[1]!
  return Math.max((Number(hourFee) * seconds) / 3600, 0.1)
}

/** Takes the fee of a finished order. `wallets.ts` sets this, as it already imports this file. */
let takeFee: (order: ChargingOrder) => void = () => {}
export const onChargeEnd = (take: typeof takeFee) => void (takeFee = take)

/** Brings the running orders up to date. */
export function updateRunningOrders() {
  for (const order of sites.orders) {
    if (order.chargeStatus !== 2) continue
    const end = sites.ends[order.id]
    const now = Math.min(Date.now(), end?.at ?? Infinity)
    const seconds = Math.floor((now - new Date(order.startTime.replace(' ', 'T')).getTime()) / second)
    order.actualChargeTimeSec = seconds
    order.useKwh = Number((((order.power ?? 0) * seconds) / 3_600_000).toFixed(3))
    order.chargeFee = feeOf(order, seconds).toFixed(2)
    if (!end || Date.now() < end.at) continue
    Object.assign(order, { chargeStatus: 3, endTime: timeText(new Date(end.at)), endType: end.endType })
    delete sites.ends[order.id]
    takeFee(order)
  }
}

export const runningOrder = (devSn: string, port: number) =>
  sites.orders.find((order) => order.chargeStatus === 2 && order.devSn === devSn && order.port === port)

export const portsOf = ({ id, devSn, ports, broken }: Charger) =>
  Array.from({ length: ports }, (_, at) => {
    const port = at + 1
    const [status, statusMsg] = broken.includes(port)
      ? [3, '故障']
      : runningOrder(devSn, port)
        ? [1, '充电中']
        : [0, '空闲']
    return { port, deviceId: id, status, statusMsg }
  })

/** A charger as it appears in lists. */
export function chargerRow(charger: Charger) {
  const { ports: _ports, broken: _broken, lockId: _lockId, ...row } = charger
  return { ...row, prod: 1, chgPortStatus: portsOf(charger) }
}

/** Starts a charge, which ends after `seconds` or runs until it is stopped. */
export function startOrder(
  user: Person,
  { id: deviceId, devSn, name: deviceName, communityId, category }: Charger,
  { port, seconds, carNo = '', payType }: { port: number; seconds?: number; carNo?: string; payType: number },
) {
  const now = timeText(new Date())
  const id = newId()
  const order: ChargingOrder = {
    id,
    userId: user.id,
    orderNo: `CD${id}`,
    deviceName,
    devSn,
    port,
    deviceId,
    communityId,
    chargeStatus: 2,
    status: 3,
    chargeTimeSec: seconds,
    power: category === car ? 7000 : 320,
    payScene: 11,
    startTime: now,
    orderTime: now,
    payType,
    carNo,
  }
  sites.orders.unshift(order)
  if (seconds) sites.ends[id] = { at: Date.now() + seconds * second, endType: 1003 }
  return order
}

/** A real charger also takes a few seconds to stop. */
export const stopOrder = ({ id }: ChargingOrder) =>
  void (sites.ends[id] = { at: Date.now() + 6 * second, endType: 1008 })

/** Applies the search box and the filters of an order list. */
export const ordersBy = ({
  keywordSearch = '',
  chargeStatus,
  status,
  endType,
}: Record<string, string | undefined>) =>
  sites.orders.filter(
    (order) =>
      (order.devSn.includes(keywordSearch) || order.orderNo.includes(keywordSearch)) &&
      (!chargeStatus || String(order.chargeStatus) === chargeStatus) &&
      (!status || String(order.status) === status) &&
      (!endType || String(order.endType) === endType),
  )
