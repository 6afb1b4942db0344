import { beforeEach, expect, test } from 'vitest'
import { $editAppInfo } from '@/records'
import { startServer } from '@/test/server'
import { COUNTRY_AREA_CITY_UTIL } from './regions'

let server: ReturnType<typeof startServer>

beforeEach(() => {
  server = startServer()
  $editAppInfo('language', 'zh-CN')
})

test.each([
  ['the city with the server’s code', '3702', { cityCode: '3702', cityName: '青岛市' }],
  ['a municipality whose code is also part of other codes', '50', { cityCode: '50', cityName: '重庆市' }],
  ['the first city of a province', '44', { cityCode: '4403', cityName: '深圳市' }],
  ['no city for an unknown code', '440300', {}],
  ['no city without a code', undefined, {}],
])('finds %s', async (_, code, city) => {
  server.answer('getCityByIp', { code: 0, msg: '', data: { code } })
  expect(await COUNTRY_AREA_CITY_UTIL.getCurrentCityInfo()).toEqual(city)
})

test('the city stays unknown if the server refuses or doesn’t answer', async () => {
  server.answer('getCityByIp', { code: 1, msg: '系统繁忙', data: { code: '4403' } })
  expect(await COUNTRY_AREA_CITY_UTIL.getCurrentCityInfo()).toEqual({})
  server.offline = true
  expect(await COUNTRY_AREA_CITY_UTIL.getCurrentCityInfo()).toEqual({})
})

test('asks the server for the city only if the app is in Chinese', async () => {
  $editAppInfo('language', 'en')
  expect(await COUNTRY_AREA_CITY_UTIL.getCurrentCityInfo()).toEqual({})
  expect(server.asked).toEqual([])
})
