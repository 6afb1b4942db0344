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
  ['a city', '3702', { cityCode: '3702', cityName: '青岛市' }],
  ['a municipality, not the first code with these digits', '50', { cityCode: '50', cityName: '重庆市' }],
  ['a province, by its first city in the table', '44', { cityCode: '4403', cityName: '深圳市' }],
  ['a code that no city has', '440300', {}],
  ['no code', undefined, {}],
])('finds the city for %s', async (_, code, city) => {
  answers({ code: 0, msg: '', data: { code } })
  expect(await COUNTRY_AREA_CITY_UTIL.getCurrentCityInfo()).toEqual(city)
})

test('a refusal and a lost connection leave the city unknown', async () => {
  answers({ code: 1, msg: '系统繁忙', data: { code: '4403' } })
  expect(await COUNTRY_AREA_CITY_UTIL.getCurrentCityInfo()).toEqual({})
  server.mockRejectedValue(new TypeError('Failed to fetch'))
  expect(await COUNTRY_AREA_CITY_UTIL.getCurrentCityInfo()).toEqual({})
})

test('asks only while the app is in Chinese', async () => {
  $editAppInfo('language', 'en')
  expect(await COUNTRY_AREA_CITY_UTIL.getCurrentCityInfo()).toEqual({})
  expect(server).not.toHaveBeenCalled()
})
