import { CITY_LIST, COUNTRY_AREA_LIST } from '@/locale/regions'
import { $showLog } from '@/platform/log'
import { $platformObj } from '@/records'
import { request } from '@/request'

export interface CurrentCity {
  cityCode: string
  cityName: string
}

/** The city with this code, or else the first whose code contains it: a province's code finds one of its cities. */
function findCity(code: string) {
  const cities = CITY_LIST.flatMap((group) => group.areas)
  return cities.find(({ value }) => value === code) ?? cities.find(({ value }) => value.includes(code))
}

/** The city of the phone's IP address; empty if it is unknown or the app isn't in Chinese. */
async function getCurrentCityInfo(): Promise<Partial<CurrentCity>> {
  if (!$platformObj.isCN()) return {}
  const reply = await request<{ code?: string } | null>('/platCity/app/getCityByIp')
  $showLog('result', reply)
  const code = reply.code === 0 && reply.data?.code
  const city = code && findCity(String(code))
  return city ? { cityCode: city.value, cityName: city.name } : {}
}

export const COUNTRY_AREA_CITY_UTIL = {
  countryAreaList: COUNTRY_AREA_LIST,
  cityList: CITY_LIST,
  getCurrentCityInfo,
}
