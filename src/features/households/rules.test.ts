import { beforeEach, expect, test } from 'vitest'
import { isCertificateNumber } from '@/common/certificates'
import { isInCity } from '@/common/places'
import { $removeUserInfo } from '@/records'
import { identitiesOf, type RoomToJoin } from './joining'
import { keysInLock } from './keys'
import { isValidStay, type MemberDetails } from './members'

beforeEach(() => $removeUserInfo())

const fingers = [
  { id: 5, fanxuFingerId: 9 },
  { id: 6, fanxuFingerId: 10 },
]
const learning = { fingerprintSyncMode: 1 }

test.each<[string, Partial<MemberDetails>, unknown]>([
  ['no lock', { isBindDoorLock: 0, cardNos: '1' }, undefined],
  ['no keys', { persBioFingerprintList: [], cardNos: '' }, undefined],
  ['cards', { cardNos: '1,2', sqCommunityParam: learning }, { fingerprints: [], cards: '1,2' }],
  [
    'fingerprints',
    { persBioFingerprintList: fingers, sqCommunityParam: learning },
    { fingerprints: ['5', '6', '9', '10'], cards: '' },
  ],
])('the app knows which keys to delete from the lock for a member with %s', (_, details, keys) => {
  expect(keysInLock({ isBindDoorLock: 1, ...details } as MemberDetails)).toEqual(keys)
})

test.each([
  ['11', '1101', true],
  ['11', '4211', false],
  ['4403', '4403', true],
  ['0', '4403', true],
  ['11', undefined, false],
])('the city filter %s includes a community with the city code %s: %s', (city, cityCode, isThere) => {
  expect(isInCity({ cityCode }, city)).toBe(isThere)
})

test.each([
  ['1234567(8)', 3, true],
  ['1234567(8)', 0, false],
  ['FR1234567890123', 4, true],
  ['A123456(7)', 2, true],
  ['44030019900101002', 0, false],
])('the number %s is valid for the document type %i: %s', (number, type, isOne) => {
  expect(isCertificateNumber(number, type)).toBe(isOne)
})

test.each([
  [{ industryType: 1 }, ['1', '2', '3'], ''],
  [{ industryType: 3 }, ['2', '3'], '3'],
  [{ industryType: 4, roomType: 1 }, ['1', '2'], '2'],
  [{ industryType: 4, roomType: 3 }, ['3'], '3'],
])('the form for joining %j offers the identity types %j and preselects “%s”', (room, keys, preselected) => {
  const identities = identitiesOf(room as RoomToJoin)
  expect(identities.options.map(({ key }) => key)).toEqual(keys)
  expect(identities.preselected).toBe(preselected)
})

test('a stay is invalid if it ends in the minute in which it begins', () => {
  const begin = '2026-03-01 09:15'
  expect(
    isValidStay(begin, begin) || isValidStay(`${begin}:00`, begin) || isValidStay(begin, `${begin}:59`),
  ).toBe(false)
  expect(isValidStay(begin, '2026-03-01 09:16') && isValidStay(begin, '') && isValidStay('', begin)).toBe(
    true,
  )
})
