import { defineComponent, h, type Component } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openAsPage } from '@/test/page'
import DateTimePicker from './DateTimePicker.vue'
import UniTimeSelector from './UniTimeSelector.vue'

let page: Awaited<ReturnType<typeof openAsPage>>
const change = vi.fn()

async function open(component: Component, props = {}) {
  page = await openAsPage(defineComponent(() => () => h(component, { ...props, onChange: change })))
  await page.get('.picker-button').trigger('click')
}
const confirm = () => page.get('.picker-bar .main').trigger('click')
const tapDay = (day: number) => page.findAll('.calendar-item')[day - 1]!.trigger('click')
const tapEnd = (end: number) => page.findAll('.picker-ends button')[end]!.trigger('click')
async function turn(column: number, ...keys: string[]) {
  for (const key of keys) await page.findAll('[role=listbox]')[column]!.trigger('keydown', { key })
}

beforeEach(() => {
  change.mockClear()
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2027, 0, 31, 9, 5, 7) })
})
afterEach(() => void vi.useRealTimers())

const [year, month, day, hour] = [0, 1, 2, 3]

test.each<[string, [number, string][], string]>([
  ['untouched', [], '2027-01-31 09:05'],
  ['turned to February', [[month, 'ArrowDown']], '2027-02-28 09:05'],
  [
    'turned past February',
    [
      [month, 'ArrowDown'],
      [month, 'ArrowDown'],
    ],
    '2027-03-31 09:05',
  ],
  [
    'turned from a leap day to a common year',
    [
      [year, 'ArrowDown'],
      [month, 'ArrowDown'],
      [day, 'End'],
      [year, 'ArrowDown'],
    ],
    '2029-02-28 09:05',
  ],
  ['turned to the last year', [[year, 'End']], '2047-01-31 09:05'],
])('the date wheels, %s, report a day that exists', async (_, turns, expected) => {
  await open(UniTimeSelector)
  for (const [column, key] of turns) await turn(column, key)
  await confirm()
  expect(change).toHaveBeenLastCalledWith(expected)
})

test.each([
  ['a screen reader reads', [], '2027-01-31 09:05'],
  ['a finger turns', ['touchmove'], '2027-01-31 02:05'],
])('when %s the date wheels, they report the chosen time', async (_, touches, expected) => {
  await open(UniTimeSelector)
  const hours = page.findAll('[role=listbox]')[hour]!
  Object.defineProperty(hours.element, 'clientHeight', { value: 220 })
  for (const touch of touches) await hours.trigger(touch)
  hours.element.scrollTop = 2 * 44
  await hours.trigger('scroll')
  await confirm()
  expect(change).toHaveBeenLastCalledWith(expected)
})

test('two date wheels can turn at the same time', async () => {
  await open(UniTimeSelector)
  const wheels = page.findAll('[role=listbox]').slice(hour)
  for (const { element } of wheels) {
    Object.defineProperty(element, 'clientHeight', { value: 220 })
    element.scrollTop = 2 * 44
  }
  for (const wheel of wheels) {
    await wheel.trigger('touchmove')
    await wheel.trigger('scroll')
  }
  await confirm()
  expect(change).toHaveBeenLastCalledWith('2027-01-31 02:02')
})

test.each([
  ['2028-02-29 23:59:00', '2028-02-29 23:59'],
  ['2026-12-31 12:00:00', '2027-01-31 09:05'],
])('the date wheels open at %s, or at the present time if that has passed', async (opensAt, expected) => {
  await open(UniTimeSelector, { opensAt })
  await confirm()
  expect(change).toHaveBeenLastCalledWith(expected)
})

test.each([
  [true, '2027-01-31 11:05'],
  [false, '2027-01-31 10:05'],
])('the date wheels reopen at the last choice only if it is remembered: %s', async (remembers, expected) => {
  await open(UniTimeSelector, { remembers })
  await turn(hour, 'ArrowDown')
  await confirm()
  await page.get('.picker-button').trigger('click')
  await turn(hour, 'ArrowDown')
  await confirm()
  expect(change).toHaveBeenLastCalledWith(expected)
})

test.each([
  [{}, '2027-01-12 09:05:07'],
  [{ hideSecond: true }, '2027-01-12 09:05'],
  [{ modelValue: '2024-02-29 23:59' }, '2024-02-12 23:59:00'],
  [{ fromMidnight: true, disabledEndDate: '2027-01-11 23:59:59' }, '2027-01-12 00:00:00'],
  [{ fromMidnight: true, disabledEndDate: '2027-01-12 23:59:59' }, '2027-01-12 23:59:59'],
  [{ fromMidnight: true, modelValue: '2027-01-12 18:00:00' }, '2027-01-12 18:00:00'],
])('the calendar, given %j, reports %s', async (props, expected) => {
  await open(DateTimePicker, props)
  await tapDay(12)
  await confirm()
  expect(change).toHaveBeenLastCalledWith(expected)
})

test('a range never ends before it begins', async () => {
  await open(DateTimePicker, { type: 'datetimerange' })
  await tapDay(10)
  await tapEnd(1)
  await tapDay(8)
  await turn(0, 'Home')
  await tapEnd(0)
  await turn(0, 'ArrowDown')
  await confirm()
  expect(change).toHaveBeenLastCalledWith(['2027-01-08 00:59:59', '2027-01-08 01:00:00'])
})

test('two taps choose a range of days, and days outside the bounds can’t be chosen', async () => {
  await open(DateTimePicker, {
    type: 'daterange',
    disabledEndDate: '2027-01-05 10:00:00',
    disabledStartDate: '2027-01-20',
  })
  for (const tapped of [5, 4, 20, 21]) await tapDay(tapped)
  await confirm()
  expect(change).toHaveBeenLastCalledWith(['2027-01-05', '2027-01-20'])
})

test.each([
  ['the month before', 1, [1, 30], ['2026-12-01', '2026-12-30']],
  ['its first days', 0, [1, 15], ['2027-01-01', '2027-01-15']],
])('two taps change a range of days to %s', async (_, monthsBack, tapped, expected) => {
  await open(DateTimePicker, { type: 'daterange', modelValue: ['2027-01-01', '2027-01-31'] })
  for (let month = 0; month < monthsBack; month++)
    await page.findAll('.month-calendar header button')[1]!.trigger('click')
  for (const day of tapped) await tapDay(day)
  await confirm()
  expect(change).toHaveBeenLastCalledWith(expected)
})
