import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  badgeOf,
  daysOf,
  fixedSlots,
  halfHourSlots,
  next24Hours,
  isBooked,
  spanToBook,
  spanText,
} from './slots'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

const times = (day: string) => halfHourSlots(day, []).map(({ begin }) => begin)

test.each([
  ['10:17', 28, '10:17', '10:30'],
  ['10:30', 27, '10:30', '11:00'],
  ['23:45', 1, '23:45', undefined],
])('at %s, today still offers %i start times', (now, count, first, second) => {
  vi.setSystemTime(new Date(`2026-03-05T${now}:20`))
  const today = times('2026-03-05')
  expect([today.length, today[0], today[1]]).toEqual([count, first, second])
  expect(times('2026-03-06')).toHaveLength(48)
})

test('a booking can start when another one ends, but not before', () => {
  const bookedTimes = [{ startTime: '2026-03-06 10:00:00', endTime: '2026-03-06 11:00:00' }]
  const blocked = halfHourSlots('2026-03-06', bookedTimes).filter(({ isBookable }) => !isBookable)
  expect(blocked.map(({ begin }) => begin)).toEqual(['10:00', '10:30'])
})

test('each day lists its own periods, and the user can choose only the available ones', () => {
  const periods = [
    { startTime: '2026-03-06 22:00:00', endTime: '2026-03-07 02:00:00', type: 'ABLE', title: '通宵场' },
    { startTime: '2026-03-05 09:00:00', endTime: null, type: 'NON_OPEN' },
    { startTime: '2026-03-06 09:00', endTime: '2026-03-06 12:00', type: 'APPT_RECORD' },
    {},
    { startTime: 'soon', endTime: 'later', type: 'ABLE' },
  ]
  expect(daysOf(periods)).toEqual(['2026-03-05', '2026-03-06', '2026-03-07'])
  expect(fixedSlots(periods, '2026-03-06')).toMatchObject([
    { begin: '09:00', end: '12:00', isBookable: false },
    { begin: '22:00', end: '02:00', isBookable: true },
  ])
})

test.each([
  ['a titled period as a whole', { begin: '09:00', end: '12:00', title: '上午场' }, '03-06 09:00~12:00'],
  ['a period over midnight', { begin: '22:00', end: '02:00', title: '通宵场' }, '03-06 22:00~次日02:00'],
  ['a whole day', { begin: '00:00', end: '00:00', title: '全天' }, '03-06 00:00~次日00:00'],
  [
    'a titled period without an end for the chosen duration',
    { begin: '09:00', end: '', title: '上午场' },
    '03-06 09:00~10:00',
  ],
  ['an untitled period for the chosen duration', { begin: '09:00', end: '12:00' }, '03-06 09:00~10:00'],
  ['a free start time for the chosen duration', { begin: '23:30' }, '03-06 23:30~次日00:30'],
  ['more than a day', { begin: '23:30' }, '03-06 23:30~03-08 01:30', 26 * 60],
])('the user books %s', (_, slot, text, minutes = 60) => {
  expect(spanText(spanToBook('2026-03-06', { isBookable: true, ...slot }, minutes))).toBe(text)
})

test.each([
  [0.8, '80%'],
  ['80', '80%'],
  [1, '1%'],
  [0, 'Extra'],
  [-0.2, undefined],
  ['none', undefined],
  ['', undefined],
  [null, undefined],
])('a discount of %s reads %s', (discountRate, text) => {
  expect(badgeOf({ begin: '', isBookable: true, discountRate })).toBe(text)
})

test('today’s bar runs from the current hour into the next day, and marks the booked hours', () => {
  vi.setSystemTime(new Date('2026-03-31T15:20:00'))
  const hours = next24Hours('2026-03-31')
  expect([hours[0], hours[23]]).toEqual(['2026-03-31 15:00', '2026-04-01 14:00'])
  const bookedTimes = [
    { startTime: '2026-04-01 10:00:00', endTime: '2026-04-01 11:00:00' },
    { startTime: '2026-04-01 12:30:00', endTime: '2026-04-01 12:45:00' },
  ]
  expect(hours.filter((hour) => isBooked(hour, bookedTimes))).toEqual([
    '2026-04-01 10:00',
    '2026-04-01 11:00',
  ])
  expect(hours.some((hour) => isBooked(hour, null))).toBe(false)
})
