// Charging stations: where they are, what stands there and when it is free.
import { $t } from '@/locale'
import { $showToast } from '@/navigation'
import type { Place } from '@/platform/location'
import { openMap } from '@/platform/maps'
import { ask, type AskOptions } from '@/request'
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
  tradeTimeDto?: { weekDay: number[]; timeSlots: { startTime: string; endTime: string }[] }[]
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

export const distanceText = ({ distance }: Pick<Station, 'distance'>) => (Number(distance) || 0).toFixed(2)

/** Hands a place to the phone's own map. */
export async function leadTo({
  lat,
  longt,
  name,
  address,
}: Pick<Station, 'lat' | 'longt' | 'name' | 'address'>) {
  const opened = await openMap({ latitude: Number(lat), longitude: Number(longt), name, address })
  if (!opened) $showToast($t('no_support', '暂不支持该功能'))
}

export const stationKind = ({ type }: Station) =>
  type === undefined || type === null ? undefined : Number(type) === 0 ? '公共' : '私人'
