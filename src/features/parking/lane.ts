// A car's stay: the lane whose code the driver scanned, the car, and its fee. The parking pages share these records
// through the store.
import { $carNoTypeList, $carTypeList, type CodeTable } from '@/common/codeTables'
import { valuesInScannedLink } from '@/common/format'
import { fetchOpenId } from '@/common/openId'
import type { Discount } from '@/components/CouponCard.vue'
import { store, readStored } from '@/platform/storage'
import { $getUserInfo, currentCommunity } from '@/records'
import { request, isAnswerLost, type Answer, type RequestOptions } from '@/request'

export interface LaneParameters {
  communityId?: string
  /** See `scenes`. */
  scene?: string | number
  deviceId?: string
}

/** The purpose of a lane's QR code. Any other value counts as an exit. */
export const scenes = { plate: 1, exit: 2, noPlate: 5 }

export interface CarPark {
  id: string
  name: string
  address?: string
  lat?: string | number
  longt?: string | number
  /** Distance from the user, in km. */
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
  /** The plate that the coupon is for. */
  owner?: string
  /** 1: valid once, 2: valid several times. */
  useType?: number
  useAmont?: string | number
  /** The expiry time. Empty: never expires. */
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

/** The fee that a car has to pay to leave now. Pages show the amounts as the server formats them. */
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

export interface ParkingSettings {
  /** 1: the first coupon is preselected, 2: all coupons are. */
  isAutoUseCoupon?: number
  /** Minutes that the driver has to leave after paying. */
  payFreeMin?: number
}

/** The `data` in a lane's answer. */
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
/** Only for answers to requests: in a lane's events, 11004 is a car that is still held. */
export const hasEntered = (code: number | undefined) => String(code).startsWith('11')
export const hasLeft = (code: number | undefined) => String(code).startsWith('21')

const read = <T extends object>(key: string) => readStored<T | null>(key) ?? ({} as T)
export const scannedLane = () => read<LaneParameters>('urlData')
/** Empty if the stored device isn't the scanned lane's, or the page would name one barrier and open another. */
export function scannedDevice(): Lane {
  const device = read<Lane>('parkDevice')
  return String(device.id) === String(scannedLane().deviceId) ? device : {}
}
export const isScene = (scene: number, { scene: scanned }: LaneParameters = scannedLane()) =>
  Number(scanned) === scene

/** The car park of the last scanned code. Empty if the stored one belongs to an earlier code. */
export function scannedCarPark(): Partial<CarPark> {
  const carPark = read<Partial<CarPark>>('parkInfo')
  const { communityId = carPark.communityId } = scannedLane()
  return String(carPark.communityId) === String(communityId) ? carPark : {}
}

export const storedFee = () => readStored<ExitFee | null>('getCarOut') ?? undefined
export const storeFee = (fee: ExitFee) => store('getCarOut', fee)

/** Stores the lane, and clears the fee of the last scan, with which the driver might pay for another car. */
export function storeScannedLane(lane: LaneParameters) {
  // Don't remove the record: other browser tabs would lose theirs, too.
  store('getCarOut', null)
  store('urlData', lane)
}

/** Reads the values of a lane's QR code, which come as a link in `q` or one by one. */
export function readLaneCode({ q, ...values }: Partial<Record<string, string>>): LaneParameters {
  return q === undefined ? values : valuesInScannedLink(q)
}

/** The driver's id in the chat app, which replaces a missing plate. Empty if it isn't known. */
export async function fetchDriverId(): Promise<string> {
  const knownId = $getUserInfo()?.wxMiniOpenId
  if (knownId) return knownId
  const { code, data } = await fetchOpenId()
  return (code === 0 && data) || ''
}

export const fetchLaneDevice = ({ communityId, deviceId }: LaneParameters, options?: RequestOptions) =>
  request<Lane | undefined>(
    '/parkDevice/app/getById',
    { id: deviceId, communityId },
    { isShowLoading: false, ...options },
  )

// If the server refuses, `data` may still describe a car. Otherwise drop it: an empty record isn't a fee.
async function askForFee(path: string, fields: Record<string, unknown>, options?: RequestOptions) {
  const answer = await request<ExitFee | undefined>(path, fields, { method: 'POST', ...options })
  const { businessCode, parkInParkRecord } = answer.data ?? {}
  return answer.code === 0 || businessCode || parkInParkRecord ? answer : { ...answer, data: undefined }
}

export const fetchFeeByPlate = (
  fields: { carNo?: string; communityId?: string; couponIds?: string; deviceId?: string },
  options?: RequestOptions,
) => askForFee('/parkInfo/app/getCarOutParkInfoByCarNo', fields, options)

export const fetchFeeAtLane = ({ communityId, deviceId }: LaneParameters, options?: RequestOptions) =>
  askForFee('/parkInfo/app/getCarOutParkInfoByDeviceId', { communityId, deviceId }, options)

/** Lets a car in. If the answer gets lost, the car park's record with the same `inTime` proves that it worked. */
export async function carInPark(fields: {
  communityId?: string
  deviceId?: string
  carNo: string
  carNoType: string
  inTime: string
  remark: string
}): Promise<Answer<LaneReply | undefined>> {
  const answer = await request<LaneReply | undefined>('/parkInfo/app/carInPark', fields, { method: 'POST' })
  if (!isAnswerLost(answer.code)) return answer
  const { communityId, carNo, inTime } = fields
  const { data } = await fetchFeeByPlate({ communityId, carNo }, { hasCallback: true })
  const parkInParkRecord = data?.parkInParkRecord
  if (parkInParkRecord?.inTime !== inTime) return answer
  return { code: 0, msg: '', data: { businessCode: business.entered, parkInParkRecord } }
}

export const fetchSettings = (communityId = '', options?: RequestOptions) =>
  request<ParkingSettings | undefined>(
    '/parkInfo/app/getFunctionConfigByCommunityId',
    { accessCommunityId: '', communityId },
    options,
  )

/** The community where the car is parked. The scanned lane and the current community may be elsewhere. */
export const communityOf = (fee: ExitFee, lane: LaneParameters = {}) =>
  fee.parkInParkRecord?.communityId || lane.communityId || currentCommunity()?.id || ''

/** The plate that the fee was calculated for, or else the one that was recorded at the entry. */
export const plateOf = ({ carNo, parkInParkRecord }: ExitFee) => carNo || parkInParkRecord?.carNo || ''

/** The server records cars without a plate under names that start with "无". */
export const isNoCarNo = (plate: string | undefined) => !!plate?.startsWith('无')

/** True for amounts like 0, "0.00" and "", but not for a missing one. */
export const isZero = (amount: string | number | undefined) =>
  amount !== undefined && amount !== null && Number(amount) === 0

/** Whether the car has nothing to pay. False if the car or its fee isn't known. */
export const owesNothing = ({ parkFee, parkInParkRecord }: ExitFee) =>
  !!parkInParkRecord?.carNo && parkFee !== '' && isZero(parkFee)

/** The action of the fee page's button: pay, settle a free stay, or open the barrier for a car without a plate. */
export function feeButtonAction({ payFee, parkInParkRecord }: ExitFee) {
  if (!isZero(payFee)) return 'pay'
  return isNoCarNo(parkInParkRecord?.carNo) ? 'openBarrier' : 'settle'
}

/** Whether the fee page needs a button. A car with a plate and nothing to pay can simply leave. */
export const hasFeeButton = ({ parkFee, parkInParkRecord }: ExitFee) =>
  Number(parkFee) > 0 || (isNoCarNo(parkInParkRecord?.carNo) && Number(parkFee) <= 0)

const textOf = (table: CodeTable, code: number | string | null | undefined) =>
  code === undefined || code === null || code === '' ? '' : (table[Number(code)] ?? '')
export const carTypeText = (record: InParkRecord | null = {}) => textOf($carTypeList(), record?.carType)
export const carNoTypeText = (record: InParkRecord | null = {}) => textOf($carNoTypeList(), record?.carNoType)

/** Splits the server's description of a day's charge into labels and values. Its lines look like "标准：5元". */
export const chargeDetails = (text?: string | null) =>
  (text ?? '')
    .replaceAll('  ', '')
    .split('\n')
    .map((line) => line.split('：'))
    .filter((parts): parts is [string, string] => parts.length === 2)
