// Charging stations: where they are, what stands there and when it is free.
import { $showToast } from '@/navigation'
import type { Place } from '@/platform/location'
import type { Rows } from '@/components'
import { ask, type Answer, type AskOptions } from '@/request'
import { uniEnvConfigParams } from '@/settings'
import { categories } from './chargers'
import type { CarTariff } from './tariffs'

/** Free ports and all, of each kind. */
type Counts = Partial<Record<`${'ebike' | 'ac' | 'dc'}${'IdleNumber' | 'Total'}`, number>>

export interface Station extends Counts {
  id: string
  name: string
  address?: string
  lat?: number | string
  longt?: number | string
  /** In km, from the place that was sent. */
  distance?: number | string
  /** 1 two-wheelers, 2 cars, 0 both. */
  openType?: number
  /** 0 public, else private. */
  type?: number
  /** Whose chargers stand there. */
  communityId?: string
  phone?: string
  remark?: string
  /** Addresses of pictures, joined by ",". */
  sceneImgs?: string
  tradeTimeDto?: {
    weekDay?: number[] | null
    timeSlots?: { startTime?: string | null; endTime?: string | null }[] | null
  }[]
  parkCalcInfo?: string
  chgFeePatternCar?: CarTariff
}

const quietly = { method: 'POST', isShowLoading: false }

/** A station by its id or, for who knows only the community, by that. The distance is measured from `place`. */
export const fetchStation = (
  by: { id: string } | { communityId: string },
  place?: Place,
  options: AskOptions = {},
) =>
  ask<Station>(
    '/chgInfo/app/getByChgInfoId',
    { ...by, lat: place?.latitude ?? '', lng: place?.longitude ?? '' },
    { ...options, ...quietly },
  )

/** All of them, with little more than where they are. */
export const fetchAllStations = ({ latitude, longitude }: Place) =>
  ask<Station[]>('/chgInfo/app/getAllChgInfo', { lat: latitude, lng: longitude }, quietly)

export type StationFor = 'car' | 'twoWheeler'

/** One edition lists the stations of each kind apart. */
const kindFields = (kind: StationFor) =>
  uniEnvConfigParams.appName === 'morvale' &&
  (kind === 'car'
    ? { openType: 2, category: categories.car }
    : { openType: 1, category: categories.twoWheeler })

/** The answer where the server can't tell what is near. */
export const needsPlace = 10000

/** Those around a place, page by page. */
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
  const answer = await ask<Rows<Station>>(
    '/chgInfo/app/getRecentCharge',
    { ...fields, ...kindFields(kind) },
    { ...quietly, hasCallback: true },
  )
  // Who hasn't told their place yet is about to be asked for it.
  const isAsked = answer.code === needsPlace && !place
  if (answer.code !== 0 && answer.msg && !isAsked) $showToast(answer.msg)
  return answer
}

export const stationKind = ({ type }: Station) =>
  type === undefined || type === null ? undefined : Number(type) === 0 ? '公共' : '私人'

/** Free ports and all of each kind that the station offers, or of each that it could. */
export function portLines(station: Station, withNone = false) {
  const { openType, ebikeIdleNumber, ebikeTotal, dcIdleNumber, dcTotal, acIdleNumber, acTotal } = station
  const [twoWheelers, cars] = [Number(openType) !== 2, Number(openType) !== 1]
  return [
    { name: '单车', shows: twoWheelers, idle: ebikeIdleNumber || 0, total: ebikeTotal || 0 },
    { name: '直流', shows: cars, idle: dcIdleNumber || 0, total: dcTotal || 0 },
    { name: '交流', shows: cars, idle: acIdleNumber || 0, total: acTotal || 0 },
  ].filter(({ shows, total }) => shows && (withNone || Number(total) > 0))
}
