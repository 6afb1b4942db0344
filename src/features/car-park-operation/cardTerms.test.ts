import { expect, test } from 'vitest'
import { addMonths, extendedEnd, extendedStart, feeFor, firstMode, monthlyFee, monthTypes } from './cardTerms'

test.each([
  ['2024-01-31 10:00:00', 1, monthTypes.days, '2024-03-01 10:00:00'],
  ['2024-01-31 10:00:00', 1, monthTypes.calendar, '2024-03-02 10:00:00'],
  ['2023-01-31 10:00:00', 1, monthTypes.calendar, '2023-03-03 10:00:00'],
  ['2024-08-31 23:59:59', 6, monthTypes.calendar, '2025-03-03 23:59:59'],
  ['2024-12-15 00:00:00', 12, monthTypes.calendar, '2025-12-15 00:00:00'],
  ['', 1, monthTypes.days, ''],
])('a term from "%s" of %i months (month type %s) ends at "%s"', (from, months, monthType, end) => {
  expect(addMonths(from, months, monthType)).toBe(end)
})

test.each([
  [30, 12, '360'],
  [33.33, 3, '99.99'],
  [19.9, 3, '59.7'],
  [0.1, 3, '0.3'],
  [150, 0, '0'],
  [undefined, 3, ''],
])('a card at %s a month for %i months costs "%s"', (perMonth, months, fee) => {
  expect(feeFor(perMonth, months)).toBe(fee)
})

test.each([
  [{ defaultCardFee: '150', cardSetMeal: '{"7":{"name":"a","cardFee":"19.9"}}' }, '7', 19.9],
  [{ defaultCardFee: '150', cardSetMeal: '{"7":{"name":"a","cardFee":"19.9"}}' }, '8', 150],
  [{ defaultCardFee: 0, cardSetMeal: 'null' }, '', 0],
  [{ defaultCardFee: '', cardSetMeal: '{"7"' }, '7', undefined],
  [{}, '', undefined],
])('with the prices %j and the package "%s", a card costs %s a month', (prices, setMeal, fee) => {
  expect(monthlyFee(prices, setMeal)).toBe(fee)
})

const times = { id: '1', startTime: '2024-01-01 00:00:00', endTime: '2024-01-31 10:00:00' }
const [valid, expired, notBegun] = [1, 2, 3]
const [fromEnd, fromChosen] = ['0', '1']

test.each([
  ['continues a valid card from its end', valid, fromEnd, '', times.startTime, '2024-03-01 10:00:00'],
  ['ignores the mode for a valid card', valid, fromChosen, '', times.startTime, '2024-03-01 10:00:00'],
  [
    'restarts an expired card at the chosen time',
    expired,
    fromChosen,
    '2024-05-31 08:00:00',
    '2024-05-31 08:00:00',
    '2024-07-01 08:00:00',
  ],
  ['continues an expired card from its end', expired, fromChosen, '', times.endTime, '2024-03-02 10:00:00'],
  ['keeps the start of a future card', notBegun, fromChosen, '', times.startTime, '2024-03-02 10:00:00'],
])('a one-month extension %s', (_, status, mode, start, startTime, endTime) => {
  const card = { ...times, status }
  const extension = { months: 1, monthType: monthTypes.days, mode, start }
  expect([extendedStart(card, extension), extendedEnd(card, extension)]).toEqual([startTime, endTime])
})

test.each([
  [1, expired, fromChosen],
  [1, valid, fromEnd],
  [1, notBegun, fromEnd],
  [2, expired, fromEnd],
])(
  'with onlineCardDelayTimeMode %i, extending a card with status %i starts in mode %s',
  (onlineCardDelayTimeMode, status, mode) => {
    expect(firstMode({ ...times, status }, { onlineCardDelayTimeMode })).toBe(mode)
  },
)
