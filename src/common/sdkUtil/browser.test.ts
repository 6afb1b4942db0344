import { expect, test, vi } from 'vitest'
import { feedback } from '@/navigation/dialogs'
import { $sdkUtil } from '.'

vi.mock('@/platform/shell', () => ({ inShell: false, simulatesPhone: false, phoneSystem: 'android' }))

test('in a browser the user can start the app, sign in and out without a word about calls and doors', async () => {
  await $sdkUtil.initVarnockVPhoneSDK()
  await $sdkUtil.init()
  await $sdkUtil.autoStartFunctionEnable(1)
  await $sdkUtil.loginVPhoneServer('13800000001')
  await $sdkUtil.bluetoothlogin('13800000001', '', '', '')
  await $sdkUtil.exitVPhoneServer()
  expect(feedback.toast).toBeNull()
})
