import { expect, test } from 'vitest'
import { rowsOf } from './openingLog'

test('a device’s log is converted to the server’s format, newest first, with passwords masked', () => {
  const rows = rowsOf('17', [
    { type: 2, result: 0, date: '20260301235959', cardno: '0012' },
    { type: 3, result: '1', date: '20260302000001', password: '246810' },
    { type: 4, result: 1, date: '20260228080000' },
    { type: 1, result: 0, date: null },
  ])
  expect(
    rows.map(({ opening, shownNumber }) => [
      opening.eventTime,
      opening.eventType,
      opening.number,
      shownNumber,
    ]),
  ).toEqual([
    ['2026-03-02 00:00:01', 77, '246810', '******'],
    ['2026-03-01 23:59:59', 0, '0012', '0012'],
    ['2026-02-28 08:00:00', undefined, '', ''],
    ['', 19, '', ''],
  ])
})
