import { expect, test } from 'vitest'
import { readAddress, readRecord, writeAddress } from './query'

test('a page receives its values unchanged, whatever characters they contain', () => {
  const record = { name: '枫林 & 河畔#2?', rate: '100%', url: 'https://a.example/?b=c&d=%20' }
  const address = writeAddress('/pages/to-link/to-link', {
    url: record.url,
    record,
    count: 0,
    none: undefined,
  })
  const { path, query } = readAddress(address)
  expect(path).toBe('/pages/to-link/to-link')
  expect(query).toEqual({ url: record.url, record: JSON.stringify(record), count: '0' })
  expect(readRecord(query.record)).toEqual(record)
  expect(readRecord(encodeURIComponent(query.record!))).toEqual(record)
})

test('a page can receive a text that was cut in the middle of an emoji', () => {
  expect(readAddress(writeAddress('/p', { memo: '妈妈\uD83D' })).query).toEqual({ memo: '妈妈\uFFFD' })
})

test.each([
  ['/p?a=1&b', { a: '1', b: '' }],
  ['/p?sn=MTIzNA==&x=1', { sn: 'MTIzNA==', x: '1' }],
  ['/p?rate=100%', { rate: '100%' }],
  [
    '/p?from=push&url=https://shop.example/i?id=1&ref=%E4%B8%AD#top',
    { from: 'push', url: 'https://shop.example/i?id=1&ref=%E4%B8%AD#top' },
  ],
])('reads the values of a link from outside: %s', (address, query) => {
  expect(readAddress(address).query).toEqual(query)
})
