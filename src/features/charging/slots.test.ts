import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { choose, reservationEnd, isFree, nextDays, slotsOf, type TakenPeriod } from './slots'

beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-02-27T09:30:00') }))
afterEach(() => void vi.useRealTimers())

const at = (time: string, day = '27') => `2026-02-${day} ${time}:00`
const taken: TakenPeriod[] = [
  [at('12:00'), at('13:00')],
  ['2026-02-27 15:00:00', '2026-02-27 15:59:59'],
  [at('18:00'), ''],
]

test.each([
  ['09:20', false],
  ['09:40', true],
  ['11:40', true],
  ['12:00', false],
  ['13:00', false],
  ['13:20', true],
  ['15:40', false],
  ['16:00', true],
  ['18:00', true],
])('a slot that begins at %s is free: %s', (time, free) => {
  expect(isFree(at(time), taken)).toBe(free)
})

test('a slot that has passed today is free tomorrow, and the days continue into the next month', () => {
  expect(isFree(at('09:20', '28'), taken)).toBe(true)
  expect(nextDays().slice(0, 3)).toEqual(['2026-02-27', '2026-02-28', '2026-03-01'])
  expect(slotsOf('2026-02-27').at(-1)).toBe(at('23:20'))
})

test.each([
  ['two slots selects a period', [at('10:00'), at('11:20')], { begin: at('10:00'), end: at('11:20') }],
  ['two slots in reverse sorts them', [at('11:20'), at('10:00')], { begin: at('10:00'), end: at('11:20') }],
  ['one slot twice selects that slot', [at('10:00'), at('10:00')], { begin: at('10:00'), end: at('10:00') }],
  ['a slot beyond a taken one starts a new selection', [at('11:00'), at('13:20')], { begin: at('13:20') }],
  [
    'a slot on the next day selects a period overnight',
    [at('11:00'), at('08:00', '28')],
    { begin: at('11:00'), end: at('08:00', '28') },
  ],
  ['a third slot starts a new selection', [at('10:00'), at('11:00'), at('14:00')], { begin: at('14:00') }],
])('tapping %s', (_, taps, choice) => {
  expect(
    taps.reduce<ReturnType<typeof choose> | undefined>((sum, slot) => choose(sum, slot, taken), undefined),
  ).toEqual(choice)
})

test('a reservation ends with the hour of its last slot', () => {
  expect(reservationEnd({ begin: at('09:40') })).toBe('2026-02-27 09:59:59')
  expect(reservationEnd({ begin: at('09:40'), end: at('11:20') })).toBe('2026-02-27 11:59:59')
})
