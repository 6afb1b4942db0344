import { beforeEach, expect, test } from 'vitest'
import { removeStored, store } from '@/platform/storage'
import { $editUserInfo, $getAppInfo, $getUserInfo, $getUserToken, $removeUserInfo, rebuildAppInfo } from '.'

beforeEach(() => removeStored('userInfo', 'accessToken'))

test('the user record: absent, edited by field or by record, a field or the whole removed', () => {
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

test('each start begins a new app record from what the phone says of itself', () => {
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
