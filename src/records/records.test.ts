import { beforeEach, expect, test } from 'vitest'
import { readStored, removeStored, store } from '@/platform/storage'
import {
  $editUserInfo,
  $getAppInfo,
  $getUserInfo,
  $getUserToken,
  $removeUserInfo,
  endRecords,
  rebuildAppInfo,
} from '.'

beforeEach(() => removeStored('userInfo', 'accessToken'))

test('edits and removes the user record, by field or as a whole', () => {
  expect($getUserInfo()).toBeUndefined()
  expect($getUserToken()).toBe('')
  $editUserInfo('accessToken', 'a')
  $editUserInfo({ phone: '13800000001', nickname: 'b' })
  $getUserInfo()!.phone = 'changed in a copy'
  expect($getUserInfo()).toEqual({ accessToken: 'a', phone: '13800000001', nickname: 'b' })
  $removeUserInfo('nickname')
  expect($getUserInfo()).toEqual({ accessToken: 'a', phone: '13800000001' })
  $removeUserInfo()
  expect($getUserInfo()).toBeUndefined()
})

test('each start replaces the app record with the phone’s current system information', () => {
  store('appInfo', { language: 'de-DE' })
  const phone = { osName: 'x', model: 'm', brand: 'OPPO', language: 'zh-CN', appVersion: '5.2.194' }
  rebuildAppInfo({ ...phone, platform: 'Android', system: 'Android 12' })
  const { language, systemInfo } = $getAppInfo()
  expect(language).toBeUndefined()
  expect(systemInfo).toMatchObject({
    platform: 'android',
    system: 'android 12',
    osType: 1,
    terminalDeviceVersion: 'Android Android 12',
  })
  rebuildAppInfo({ ...phone, platform: 'ios', system: 'iOS 17' })
  expect($getAppInfo().systemInfo?.osType).toBe(2)
})

test('a sign-out keeps the role in a car park, which ends when somebody else signs in', () => {
  store('parkIdentityType-201', 2)
  endRecords('signOut')
  expect(readStored('parkIdentityType-201')).toBe(2)
  endRecords('newUser')
  expect(readStored('parkIdentityType-201')).toBeUndefined()
})
