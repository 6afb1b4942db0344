import { expect, test } from 'vitest'
import { amountTextInRange, openedVenue, periodsOf } from './venue'

test.each([
  [{ id: '7', siteId: '9' }, '7'],
  [{ id: '7', scene: '5' }, '5'],
  [{ id: '7', extraData: '{"siteId":"2A0000FF"}' }, '42'],
  [{ q: encodeURIComponent('https://hestrel.example/v?siteId=41') }, '41'],
  [{ q: 'https://hestrel.example/v?siteId=41&scene=43' }, '43'],
  [{ q: 'undefined', id: '7' }, '7'],
  [{ q: '%E0%A4%A' }, undefined],
])('a page opened with %o shows the space %s', (query, id) => {
  expect(openedVenue(query)).toBe(id)
})

test.each([
  [0, '￥0.00'],
  ['12.50', '￥12.50'],
  [9999, '￥9999'],
  [9999.01, undefined],
  [-0.01, undefined],
  ['abc', undefined],
  ['', undefined],
  [null, undefined],
])('the amount %s reads %s', (value, text) => {
  expect(amountTextInRange(value)).toBe(text)
})

test('a space uses its own periods, else the common ones, and none if users choose any time', () => {
  const [own, common] = [[{ title: 'own' }], [{ title: 'common' }]]
  const venue = (calcMode: number | undefined, ableApptTime: object[]) =>
    periodsOf({ id: 1, name: '', ableApptTime, omSiteApptConfig: { calcMode, ableApptTime: common } })
  expect([venue(2, own), venue(1, []), venue(undefined, []), venue(3, [])]).toEqual([own, common, common, []])
})
