import type { VueWrapper } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { $sdkUtil } from '@/common/sdkUtil'
import { feedback } from '@/navigation/dialogs'
import { readStored, removeStored } from '@/platform/storage'
import { $getUserInfo, rebuildAppInfo } from '@/records'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import IdentityVerification from './IdentityVerification.vue'

let app: VueWrapper

const phone = { osName: '', model: '', brand: '', language: '', appVersion: '' }

beforeEach(async () => {
  feedback.toast = null
  removeStored('verifyStatus', 'log')
  startServer('1001', { realName: '旧名' }).state.people[0]!.verifyStatus = 0
  rebuildAppInfo({ ...phone, platform: 'android', system: 'Android 14' })
  app = await openAsPage(IdentityVerification)
})

const sex = () => app.find('select').element as HTMLSelectElement
const submit = () => app.find('form').trigger('submit')
const button = (text: string) => app.findAll('button').find((one) => one.text() === text)!

test('a complete ID card number selects the sex and locks the field', async () => {
  const number = app.find('[name=idCard]')
  await number.setValue('110101199001010037')
  expect([sex().value, sex().disabled]).toEqual(['1', true])
  await number.setValue('110101199001010047')
  expect([sex().value, sex().disabled]).toEqual(['2', true])
  await number.setValue('1101011990010100')
  expect([sex().value, sex().disabled]).toEqual(['2', false])
})

test.each([
  ['A', '110101199001010037', '真实姓名填写有误(至少2个汉字，可含“·”)'],
  ['陈晓雨', '', '请选择性别'],
  ['陈晓雨', '110101199001010037', '身份核验成功'],
  ['古丽 娜尔•买买提', '110101199001010037', '身份核验成功'],
])('submitting the name "%s" and the ID card number "%s" shows: %s', async (realName, idCard, message) => {
  await app.find('[name=realName]').setValue(realName)
  await app.find('[name=idCard]').setValue(idCard)
  await submit()
  await vi.waitFor(() => expect(feedback.toast?.title).toBe(message))
  expect(readStored('verifyStatus')).toBe(message === '身份核验成功' ? 1 : undefined)
})

test('a user verifies their identity with an ID card that a door device reads', async () => {
  vi.spyOn($sdkUtil, 'bluetoothScanNearDevice').mockResolvedValue([{ devSn: '1700000002', RSSI: -50 }])
  vi.spyOn($sdkUtil, 'readEID').mockResolvedValue({ errorCode: 0, data: { reqID: 'R1' } })
  await button('切换为EID认证').trigger('click')
  await submit()
  expect(feedback.toast?.title).toBe('没有通过设备读取到用户身份证信息')

  const read = () => button('开始读取')
  await vi.waitFor(() => expect(read()).toBeTruthy())
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await read().trigger('click')
  // A second tap must not use up another one of the day's few attempts.
  await button('重新读取').trigger('click')
  await vi.advanceTimersByTimeAsync(5000)
  vi.useRealTimers()
  expect($sdkUtil.readEID).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ devMac: '00:00:5E:00:53:02' }),
  )
  await submit()
  await vi.waitFor(() => expect($getUserInfo()?.verifyStatus).toBe(1))
  expect($getUserInfo()?.realName).toBeUndefined()
})
