import { beforeEach, expect, test } from 'vitest'
import { $editUserInfo, $removeUserInfo } from '@/records'
import {
  $cardTypeList,
  $getConnectionStatusObj,
  $getIdentityObj,
  $getIdentityTypeList,
  $getKeyNodeAndParentNode,
  $getPayStatusObj,
  $getRoomTypeInfo,
  $objToArrayObj,
  type CodeNode,
} from './codeTables'

beforeEach(() => $removeUserInfo())

test('pickers list the codes in ascending order, and an empty or negative code last', () => {
  const keys = (table: Record<string, string>) => $objToArrayObj(table).map(({ key }) => key)
  expect(keys($getPayStatusObj())).toEqual(['1', '2', '3', ''])
  expect(keys($getConnectionStatusObj())).toEqual(['0', '1', '-1'])
  expect($objToArrayObj($cardTypeList())[0]).toEqual({ key: '0', value: '全部' })
})

test.each([
  [undefined, undefined, ['业主', '家属', '租客']],
  [0, 4, ['管理员', '员工', '公寓人员']],
  [1, 4, ['管理员', '员工']],
  ['1', 1, ['业主', '家属', '租客']],
  ['3', 4, ['公寓人员']],
  [4, 4, ['员工']],
])('a room of type %s in industry %s can have the members %j', (roomType, industryType, names) => {
  expect($getIdentityTypeList(roomType, industryType).map(({ value }) => value)).toEqual(names)
})

test('the names of identities depend on the current community unless an industry is given', () => {
  expect($getIdentityObj().household).toBe('住户')
  $editUserInfo('currentCommunity', { id: '1', name: '', industryType: 4 })
  expect($getIdentityObj().household).toBe('租户人员')
  expect($getIdentityObj(1).household).toBe('住户')
})

test('a room without a known type has no tag', () => {
  expect($getRoomTypeInfo('1')).toMatchObject({ name: '办公室' })
  expect([undefined, '', 9].map((type) => $getRoomTypeInfo(type).name)).toEqual(['', '', ''])
})

test('finds an entry of a nested table together with its group', () => {
  const company: CodeNode = { code: '0201', name: '快递公司' }
  const couriers: CodeNode = { code: '02', name: '快递', fullName: '快递员', children: [company] }
  const tree = [
    { code: '0101', name: '亲友' },
    { name: '其他', children: [couriers] },
  ]
  expect($getKeyNodeAndParentNode('0201', tree)).toEqual({ ...company, parentNode: couriers })
  expect($getKeyNodeAndParentNode('02', tree).parentNode).toBe(couriers)
  expect($getKeyNodeAndParentNode('0101', tree)).toMatchObject({ name: '亲友', parentNode: null })
  expect($getKeyNodeAndParentNode('0299', tree)).toEqual({ parentNode: null })
})
