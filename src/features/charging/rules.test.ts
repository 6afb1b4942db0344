import { expect, test } from 'vitest'
import { uniEnvConfigParams } from '@/settings'
import { dayTariff, isNow } from './dayTariff'
import { hoursOf } from './hours'
import { formatNumber, formatSeconds, periodText } from './orders'
import { sortCurrentFirst, type Period } from './tariffs'
import { correctAmount, topUpAmounts } from './topUps'

test.each([
  [59, '59秒'],
  [60, '60秒'],
  [61, '1分1秒'],
  [3600, '60分0秒'],
  [3660, '1小时1分0秒'],
  [7200, '2小时0秒'],
])('a duration of %i seconds shows as %s', (seconds, text) => expect(formatSeconds(seconds)).toBe(text))

test.each([
  [1.29, '1.2'],
  [1.1, '1.1'],
  [4.6, '4.6'],
  ['12.5', '12.5'],
  [0, '0.0'],
])('a fee of %s shows as %s, never rounded up', (fee, text) => expect(formatNumber(fee)).toBe(text))

test('a running charge shows "until now" in place of its end', () => {
  const order = { id: '1', startTime: '2026-03-01 12:00:00' }
  expect(periodText(order)).toBe(' 12:00:00 -- 至今')
  expect(periodText({ ...order, endTime: '2026-03-02 01:30:00' }, true)).toBe('03-01 12:00 - - 03-02 01:30')
})

test('the current price is listed first, the others by time of day', () => {
  const period = (hour: string, isCur = 0) => ({ startTime: `2026-01-01 ${hour}:00:00`, isCur }) as Period
  const [night, noon, evening] = [period('00'), period('12', 1), period('19')]
  expect(sortCurrentFirst([evening, night, noon])).toEqual([noon, night, evening])
  expect(sortCurrentFirst([evening, night])).toEqual([night, evening])
  expect([10, 11, 23].map((hour) => dayTariff.findIndex((row) => isNow(row, hour)))).toEqual([1, 2, 5])
})

test.each([
  ['', '1', true],
  ['0', '1', true],
  ['5000', '1000', true],
  ['1000', '1000', false],
  ['050', '50', false],
])('a typed top-up of "%s" becomes "%s" (with a message: %s)', (typed, amount, hasMessage) => {
  const corrected = correctAmount(typed)
  expect([corrected.amount, !!corrected.message]).toEqual([amount, hasMessage])
})

test('the smallest top-up depends on the server', () => {
  const first = (baseURL: string) =>
    topUpAmounts({ ...uniEnvConfigParams, baseURL, morvaleAddress: 'https://m.example' })[0]
  expect(['https://h.example', 'https://m.example', 'https://test.example'].map(first)).toEqual([
    '5',
    '20',
    '0.01',
  ])
})

test('opening hours are read from times with or without a date', () => {
  const timeSlots = [{ startTime: '2026-01-01 08:00:00', endTime: '18:30:00' }]
  expect(hoursOf([{ weekDay: [0, 1, 2], timeSlots }])).toEqual([
    { days: '周一, 周二, 周三', slots: ['08:00 - 18:30'] },
  ])
  expect(hoursOf([{ weekDay: [5], timeSlots: [{ startTime: '08:00:00', endTime: null }] }])).toEqual([
    { days: '周六', slots: ['08:00 - '] },
  ])
  expect(hoursOf([])).toEqual([{ days: '周一至周日', slots: ['00:00 - 24:00'] }])
  expect(hoursOf(undefined)).toEqual([])
})
