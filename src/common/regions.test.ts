import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { $editAppInfo } from '@/records'
import { COUNTRY_AREA_CITY_UTIL } from './regions'

const server = vi.fn<typeof fetch>()
const answers = (body: unknown) => server.mockImplementation(async () => Response.json(body))

beforeEach(() => {
  vi.stubGlobal('fetch', server)
  $editAppInfo('language', 'zh-CN')
})
afterEach(() => {
  vi.unstubAllGlobals()
  server.mockReset()
})

test.each([
  ['the city with the server’s code', '3702', { cityCode: '3702', cityName: '青岛市' }],
  ['a municipality whose code is also part of other codes', '50', { cityCode: '50', cityName: '重庆市' }],
  ['the first city of a province', '44', { cityCode: '4403', cityName: '深圳市' }],
  ['no city for an unknown code', '440300', {}],
  ['no city without a code', undefined, {}],
])('finds %s', async (_, code, city) => {
  answers({ code: 0, msg: '', data: { code } })
  expect(await COUNTRY_AREA_CITY_UTIL.getCurrentCityInfo()).toEqual(city)
})

test('the city stays unknown if the server refuses or doesn’t answer', async () => {
  answers({ code: 1, msg: '系统繁忙', data: { code: '4403' } })
  expect(await COUNTRY_AREA_CITY_UTIL.getCurrentCityInfo()).toEqual({})
  server.mockRejectedValue(new TypeError('Failed to fetch'))
  expect(await COUNTRY_AREA_CITY_UTIL.getCurrentCityInfo()).toEqual({})
})

test('asks the server for the city only if the app is in Chinese', async () => {
  $editAppInfo('language', 'en')
  expect(await COUNTRY_AREA_CITY_UTIL.getCurrentCityInfo()).toEqual({})
  expect(server).not.toHaveBeenCalled()
})
