// A car's stay: the lane whose code was scanned, the car that stands there, and what it owes. The pages on a driver's
// way hand these records on through the store.
import { $carNoTypeList, $carTypeList, type CodeTable } from '@/common/codeTables'
import { $getURLParams } from '@/common/format'
import type { Discount } from '@/components/CouponCard.vue'
import { store, readStored } from '@/platform/storage'
import { currentCommunity } from '@/records'
import { ask, isLost, type Answer, type AskOptions } from '@/request'

export interface LaneParameters {
  communityId?: string
  /** See `scenes`. */
  scene?: string | number
  deviceId?: string
}

/** What a lane's code is for. Anything else counts as an exit. */
export const scenes = { plate: 1, exit: 2, noPlate: 5 }

export interface CarPark {
  id: string
  name: string
  address?: string
  lat?: string | number
  longt?: string | number
  /** In km from where the user is. */
  distance?: number
  /** Free spaces. */
  lots?: number
  communityId?: string
}

/** The device at a lane. */
export interface Lane {
  id?: string
  name?: string
  /** 1 entry, 2 exit. */
  inOutType?: number
  inAreaId?: string
  outAreaId?: string
}

export interface InParkRecord {
  carNo?: string
  carType?: number | string | null
  carNoType?: number | string | null
  communityId?: string
  inTime?: string
}

export interface Coupon extends Discount {
  id: string
  templateId?: string
  /** The plate that it helps. */
  owner?: string
  /** 1 once, 2 several times. */
  useType?: number
  useAmont?: string | number
  /** Empty for ever. */
  invaildTime?: string
}

export interface DayCharge {
  calcTimePeriods?: { startTime: string; endTime: string }[]
  calcSec?: number
  fee?: string | number
  calcInfo?: string
}

export interface AreaCharge {
  areaId?: string
  areaName?: string
  calcTimeDuration?: string
  areaParkFee?: string | number
  areaCalcInfo?: { dayCalcInfos?: DayCharge[] }
}

/** What a car owes that would leave now. Amounts are shown as they come. */
export interface ExitFee {
  businessCode?: number
  businessMsg?: string
  carNo?: string
  parkFee?: string | number
  payFee?: string | number
  disFee?: string | number
  parkingDuration?: string
  parkInParkRecord?: InParkRecord | null
  coupons?: { disFee?: string | number; coupon: Coupon }[] | null
  areaParkingInfo?: AreaCharge[] | null
}

/** How a community's car park charges. */
export interface ParkingSettings {
  /** 1 the first coupon is chosen for the driver, 2 all are. */
  isAutoUseCoupon?: number
  /** Minutes to leave once paid. */
  payFreeMin?: number
}

/** What the lanes answer besides `code`. */
export interface LaneReply {
  businessCode?: number
  businessMsg?: string
  parkInParkRecord?: InParkRecord
}

export const noCarInside = 10000
export const business = {
  settled: 2000,
  entered: 11000,
  refusesNoPlate: 12001,
  monthlyCard: 21003,
  notInside: 22001,
}
export const hasEntered = (code: number | undefined) => String(code).startsWith('11')
export const hasLeft = (code: number | undefined) => String(code).startsWith('21')

const read = <T extends object>(key: string) => readStored<T | null>(key) ?? ({} as T)
export const scannedLane = () => read<LaneParameters>('urlData')
/** Nothing where another tab has scanned another lane's code since: the page would name one barrier and open the other. */
export function scannedDevice(): Lane {
  const device = read<Lane>('parkDevice')
  return device.id === undefined || String(device.id) === String(scannedLane().deviceId) ? device : {}
}
export const isScene = (scene: number, { scene: scanned }: LaneParameters = scannedLane()) =>
  Number(scanned) === scene

/** The car park of the last code. One that was looked up for an earlier code is not it. */
export function scannedCarPark(): Partial<CarPark> {
  const carPark = read<Partial<CarPark>>('parkInfo')
  const { communityId = carPark.communityId } = scannedLane()
  return String(carPark.communityId) === String(communityId) ? carPark : {}
}

export const storedFee = () => readStored<ExitFee | null>('getCarOut') ?? undefined
export const keepFee = (fee: ExitFee) => store('getCarOut', fee)

let scans = 0

/**
 * Begins at a lane: what an earlier one left behind could make the driver pay for another car. The result tells
 * whether this is still the last scan, since a late answer to an earlier one may come from the same lane.
 */
export function beginAt(lane: LaneParameters) {
  const own = ++scans
  // Not removed: another tab would follow that, and keeps its own lane.
  store('getCarOut', null)
  store('parkDevice', null)
  store('urlData', lane)
  return () => own === scans
}

/** What a lane's code says: its address in `q`, or the values themselves. */
export function readLaneCode({ q, ...values }: Partial<Record<string, string>>): LaneParameters {
  if (q === undefined) return values
  try {
    return $getURLParams(q.includes('?') ? q : decodeURIComponent(q))
  } catch {
    return {}
  }
}

export const fetchLaneDevice = ({ communityId, deviceId }: LaneParameters, options?: AskOptions) =>
  ask<Lane | undefined>(
    '/parkDevice/app/getById',
    { id: deviceId, communityId },
    { isShowLoading: false, ...options },
  )

/** A refusal may tell of a car, too, or bring an empty record, which is no fee. */
async function askForFee(path: string, fields: Record<string, unknown>, options?: AskOptions) {
  const answer = await ask<ExitFee | undefined>(path, fields, { method: 'POST', ...options })
  const { businessCode, parkInParkRecord } = answer.data ?? {}
  return answer.code === 0 || businessCode || parkInParkRecord ? answer : { ...answer, data: undefined }
}

export const fetchFeeByPlate = (
  fields: { carNo?: string; communityId?: string; couponIds?: string; deviceId?: string },
  options?: AskOptions,
) => askForFee('/parkInfo/app/getCarOutParkInfoByCarNo', fields, options)

export const fetchFeeAtLane = ({ communityId, deviceId }: LaneParameters, options?: AskOptions) =>
  askForFee('/parkInfo/app/getCarOutParkInfoByDeviceId', { communityId, deviceId }, options)

/** Lets a car in. Where the answer gets lost, the car park knows whether this very entry has opened the barrier. */
export async function carInPark(fields: {
  communityId?: string
  deviceId?: string
  carNo: string
  carNoType: string
  inTime: string
  remark: string
}): Promise<Answer<LaneReply | undefined>> {
  const answer = await ask<LaneReply | undefined>('/parkInfo/app/carInPark', fields, { method: 'POST' })
  if (!isLost(answer.code)) return answer
  const { communityId, carNo, inTime } = fields
  const { data } = await fetchFeeByPlate({ communityId, carNo }, { hasCallback: true })
  const parkInParkRecord = data?.parkInParkRecord
  if (parkInParkRecord?.inTime !== inTime) return answer
  return { code: 0, msg: '', data: { businessCode: business.entered, parkInParkRecord } }
}

export const fetchSettings = (communityId = '', options?: AskOptions) =>
  ask<ParkingSettings | undefined>(
    '/parkInfo/app/getFunctionConfigByCommunityId',
    { accessCommunityId: '', communityId },
    options,
  )

/** Whose car park a stay belongs to: the record knows best; an old lane code or the driver's home may be another. */
export const communityOf = (fee: ExitFee, lane: LaneParameters = {}) =>
  fee.parkInParkRecord?.communityId || lane.communityId || currentCommunity()?.id || ''

/** The name that the fee was computed for, else the one that the car came in under. */
export const plateOf = ({ carNo, parkInParkRecord }: ExitFee) => carNo || parkInParkRecord?.carNo || ''

/** Cars without a plate are recorded under a name that begins so. */
export const isNoCarNo = (plate: string | undefined) => !!plate?.startsWith('无')

/** Whether an amount is there and comes to nothing. */
export const isNothing = (amount: string | number | undefined) =>
  amount !== undefined && amount !== null && Number(amount) === 0

/** A car that is known to owe nothing. Of one that isn't known nobody can say so. */
export const owesNothing = ({ parkFee, parkInParkRecord }: ExitFee) =>
  !!parkInParkRecord?.carNo && parkFee !== '' && isNothing(parkFee)

/** What the button of the fee page does: settle a stay that costs nothing, let a car without plate out, or pay. */
export function wayOut({ payFee, parkInParkRecord }: ExitFee) {
  if (!isNothing(payFee)) return 'pay'
  return isNoCarNo(parkInParkRecord?.carNo) ? 'leave' : 'settle'
}

/** Whether there is anything to do for the driver: a car with a plate that owes nothing simply leaves. */
export const needsButton = ({ parkFee, parkInParkRecord }: ExitFee) =>
  Number(parkFee) > 0 || (isNoCarNo(parkInParkRecord?.carNo) && Number(parkFee) <= 0)

const textOf = (table: CodeTable, code: number | string | null | undefined) =>
  code === undefined || code === null || code === '' ? '' : (table[Number(code)] ?? '')
export const carTypeText = (record: InParkRecord | null = {}) => textOf($carTypeList(), record?.carType)
export const carNoTypeText = (record: InParkRecord | null = {}) => textOf($carNoTypeList(), record?.carNoType)

/** The steps of a day's charge: lines of a label and its value, as the server separates them. */
export const chargeSteps = (text?: string | null) =>
  (text ?? '')
    .replaceAll('  ', '')
    .split('\n')
    .map((line) => line.split('：'))
    .filter((parts): parts is [string, string] => parts.length === 2)
