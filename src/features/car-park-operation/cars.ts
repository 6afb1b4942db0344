// The cars in the car park.
import type { Rows } from '@/components'
import { $getCarNoTypeEnum, $getCarTypeEnum } from '@/common/codeTables'
import { currentCommunity } from '@/records'
import { request, load } from '@/request'

/** The stay of one car in the car park. */
export interface Stay {
  id: string
  recordNo?: string
  carNo?: string
  carType?: number
  carNoType?: number
  inTime?: string
  outTime?: string
  inDeviceName?: string
  areaName?: string
  payFee?: string | number
  inImg?: string
}

/** A car whose plate resembles the one that staff search for. */
export interface SimilarCar extends Stay {
  similarity?: string | number
  outDeviceName?: string
  outImg?: string
}

/** A car without a plate may have its driver's id as `carNo`, which is longer. */
export const longestPlate = 10

export const carTypeText = ({ carType }: Pick<Stay, 'carType'>) => $getCarTypeEnum()[Number(carType)]
export const carNoTypeText = ({ carNoType }: Pick<Stay, 'carNoType'>) =>
  $getCarNoTypeEnum()[Number(carNoType)]

const post = { method: 'POST' }
const here = () => currentCommunity()?.id

/** Adds seconds to a time range, so that it includes the whole last minute. */
export const rangeWithSeconds = ([from = '', to = '']: string[]) =>
  [from && `${from}:00`, to && `${to}:59`] as const

export type StayFilter = {
  carNo: string
  carType?: string
  carNoType?: string
  inDeviceId?: string
  /** The range for the time of entry. */
  time: string[]
}

export function fetchStays(
  { carNo, carType = '', carNoType = '', inDeviceId = '', time }: StayFilter,
  currPage: number,
) {
  const [inTimeStart, inTimeEnd] = rangeWithSeconds(time)
  return load<Rows<Stay>>(
    '/parkInParkRecord/app/list',
    {
      communityId: here(),
      carNo,
      carType,
      carNoType,
      inDeviceId,
      inTimeStart,
      inTimeEnd,
      pageSize: 10,
      currPage,
    },
    post,
  )
}

export const removeStay = ({ id }: Stay) => request('/parkInParkRecord/app/delByIds', { ids: id }, post)

export const fetchSimilarCars = (carNo: string, similarity: string) =>
  request<{ list?: SimilarCar[] }>('/parkInParkRecord/app/getSimilarCars', {
    carNo,
    similarity,
    communityId: here(),
  })

export const correctPlate = (id: string, carNo: string, inTime?: string) =>
  request('/parkInParkRecord/app/check', { id, carNo, inTime, communityId: here() }, post)
