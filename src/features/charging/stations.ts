// Charging stations, and how many of their ports are free.
import { $showToast } from '@/navigation'
import type { Place } from '@/platform/location'
import type { Rows } from '@/components'
import { load, type Answer, type RequestOptions } from '@/request'
import { uniEnvConfigParams } from '@/settings'
import { categories } from './chargers'
import type { CarTariff } from './tariffs'

// Number of free ports (`IdleNumber`) and of all ports (`Total`), for two-wheelers, AC and DC.
type Counts = Partial<Record<`${'ebike' | 'ac' | 'dc'}${'IdleNumber' | 'Total'}`, number>>

export interface Station extends Counts {
  id: string
  name: string
  address?: string
  lat?: number | string
  longt?: number | string
  /** In km, from the position in the request. */
  distance?: number | string
  /** 1 for two-wheelers, 2 for cars, 0 for both. */
  openType?: number
  /** 0 for public, otherwise private. */
  type?: number
  /** The community that the chargers belong to. */
  communityId?: string
  phone?: string
  remark?: string
  /** URLs of pictures, separated by commas. */
  sceneImgs?: string
  tradeTimeDto?: {
    weekDay?: number[] | null
    timeSlots?: { startTime?: string | null; endTime?: string | null }[] | null
  }[]
  parkCalcInfo?: string
  chgFeePatternCar?: CarTariff
}

const post = { method: 'POST' }

/** A station by its own id, or by the id of its community. `distance` is measured from `place`. */
export const fetchStation = (
  by: { id: string } | { communityId: string },
  place?: Place,
  options: RequestOptions = {},
) =>
  load<Station>(
    '/chgInfo/app/getByChgInfoId',
    { ...by, lat: place?.latitude ?? '', lng: place?.longitude ?? '' },
    { ...options, method: 'POST' },
  )

/** All stations, with little more than their positions. */
export const fetchStationPositions = ({ latitude, longitude }: Place) =>
  load<Station[]>('/chgInfo/app/getAllChgInfo', { lat: latitude, lng: longitude }, post)

export type StationFor = 'car' | 'twoWheeler'

// Only the Morvale edition has separate lists for cars and two-wheelers.
const kindFields = (kind: StationFor) =>
  uniEnvConfigParams.appName === 'morvale' &&
  (kind === 'car'
    ? { openType: 2, category: categories.car }
    : { openType: 1, category: categories.twoWheeler })

/** The server's code if it needs the user's position. */
export const needsPlace = 10000

/** The stations near `place`, one page at a time. */
export async function fetchNearby(
  kind: StationFor,
  place: Place | undefined,
  { currPage, ...choice }: { currPage: number } & Record<string, unknown>,
): Promise<Answer<Rows<Station>>> {
  const fields = {
    ...choice,
    currPage,
    pageSize: 10,
    lat: place?.latitude ?? '',
    lng: place?.longitude ?? '',
  }
  const answer = await load<Rows<Station>>(
    '/chgInfo/app/getRecentCharge',
    { ...fields, ...kindFields(kind) },
    { method: 'POST', hasCallback: true },
  )
  // Show no error in this case: the caller will ask the user for their position.
  const isAsked = answer.code === needsPlace && !place
  if (answer.code !== 0 && answer.msg && !isAsked) $showToast(answer.msg)
  return answer
}

export const stationKind = ({ type }: Station) =>
  type === undefined || type === null ? undefined : Number(type) === 0 ? '公共' : '私人'

/** Number of free and of all ports, by kind. `withNone` includes kinds that have no ports. */
export function portLines(station: Station, withNone = false) {
  const { openType, ebikeIdleNumber, ebikeTotal, dcIdleNumber, dcTotal, acIdleNumber, acTotal } = station
  const [twoWheelers, cars] = [Number(openType) !== 2, Number(openType) !== 1]
  return [
    { name: '单车', shows: twoWheelers, idle: ebikeIdleNumber || 0, total: ebikeTotal || 0 },
    { name: '直流', shows: cars, idle: dcIdleNumber || 0, total: dcTotal || 0 },
    { name: '交流', shows: cars, idle: acIdleNumber || 0, total: acTotal || 0 },
  ].filter(({ shows, total }) => shows && (withNone || Number(total) > 0))
}
