import { beforeEach, expect, test } from 'vitest'
import { readStored, removeStored, store } from '@/platform/storage'
import { takeLaunchCode, readScanned } from './codes'

beforeEach(() => removeStored('extraData'))

test.each([
  ['https://hestrel.example/c?devSn=417', { devSn: '417' }],
  ['https://hestrel.example/c?devSn=417&port=2', { devSn: '417', port: '2' }],
  ['https://hestrel.example/c?k=563412FF/01', { devSn: '1193046' }],
  ['https://hestrel.example/c?k=1234567/8', { devSn: '341010' }],
  ['417', { devSn: '417' }],
  ['https://hestrel.example/c?devSn=1193046\n', { devSn: '1193046' }],
  ['devSn=417&port=2', { devSn: '417', port: '2' }],
  ['https://hestrel.example/c?k=1#/c?devSn=417&port=2', { devSn: '417', port: '2' }],
  [
    'https://app.example/#/c?q=https%3A%2F%2Fhestrel.example%2Fc%3FdevSn%3D417%26port%3D2',
    { devSn: '417', port: '2' },
  ],
  ['https://hestrel.example/shop', undefined],
  ['https://hestrel.example/c?devSn=%zz', undefined],
  ['https://hestrel.example/c?k=FF', undefined],
])('the scanned code %j names the charger %j', (text, found) => expect(readScanned(text)).toEqual(found))

const link = 'https://hestrel.example/c?devSn=417&port=3'
test.each([
  [{ scene: '563412FF', devSn: '99' }, { devSn: '1193046' }],
  [{ extraData: '{"devSn":"563412FF"}', scene: '55' }, { devSn: '1193046' }],
  [
    { devSn: '99', port: '1' },
    { devSn: '99', port: '1' },
  ],
  [
    { q: encodeURIComponent(link), devSn: '99', port: '1' },
    { devSn: '417', port: '3' },
  ],
  [{ q: link }, { devSn: '417', port: '3' }],
  [{ q: `${link}&scene=` }, { devSn: '417', port: '3' }],
  [{ devSn: '417&showTabBarId=4' }, { devSn: '417&showTabBarId=4' }],
  [{ q: '%E4%zz' }, 'unreadable'],
  [{}, undefined],
])('a launch with %j names the charger %j', (query, found) => expect(takeLaunchCode(query)).toEqual(found))

test('a charger passed on by another app opens once after sign-in, unless a link names another', () => {
  const kept = { devSn: 417, siteId: '7' }
  store('extraData', kept)
  // Before the sign-in, the link itself names the charger. The stored serial must remain for later.
  expect(takeLaunchCode({ extraData: '{"devSn":417}' })).toMatchObject({ devSn: '417' })
  expect([takeLaunchCode({}), takeLaunchCode({})]).toEqual([{ devSn: '417' }, undefined])
  expect(readStored('extraData')).toEqual({ siteId: '7' })
  for (const [query, found] of [
    [{ devSn: '99' }, { devSn: '99' }],
    [{ scene: '55' }, { devSn: '55' }],
    [{ scene: 'x' }, 'unreadable'],
  ] as const) {
    store('extraData', kept)
    expect([takeLaunchCode(query), takeLaunchCode({})]).toMatchObject([found, undefined])
  }
})
