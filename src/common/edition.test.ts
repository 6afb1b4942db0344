import { beforeEach, expect, test } from 'vitest'
import { $editAppInfo, $editUserInfo, $removeUserInfo } from '@/records'
import { $getAppConfigI18n, $replaceText } from './edition'

const inCommunity = (industryType?: number) =>
  $editUserInfo('currentCommunity', { id: '1', name: '', industryType })

beforeEach(() => $removeUserInfo())

test.each([
  ['入住户', '入租户人员'],
  ['出租屋房间', '空间'],
  ['小区业主', '园区管理员'],
  ['房屋租客入住', '空间公寓人员入租'],
])('in an office park, %s becomes %s', (text, officeText) => {
  inCommunity(4)
  expect($replaceText(text)).toBe(officeText)
})

test('the wording follows the given industry type, otherwise the community, otherwise the settings', () => {
  expect($replaceText('房间')).toBe('房间')
  inCommunity(1)
  expect($replaceText('房间', '4')).toBe('空间')
  expect($replaceText('房间', 0)).toBe('房间')
  inCommunity(4)
  expect($replaceText('房间', 1)).toBe('房间')
  expect($replaceText(undefined as unknown as string)).toBeUndefined()
})

test('a brand without a name in the user’s language has an empty name', () => {
  $editAppInfo('language', 'en-US')
  expect($getAppConfigI18n('hestrel')).toBe('Hestrel')
  $editAppInfo('language', 'ja-JP')
  expect($getAppConfigI18n('hestrel')).toBe('')
  expect($getAppConfigI18n('')).toBe('')
})
