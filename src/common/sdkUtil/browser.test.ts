import { expect, test, vi } from 'vitest'
import { feedback } from '@/navigation/dialogs'
import { $sdkUtil } from '.'

vi.mock('@/platform/shell', () => ({ inShell: false, simulatesPhone: false, phoneSystem: 'android' }))

test('a browser user starts the app, signs in and signs out without messages about missing plug-ins', async () => {
  await $sdkUtil.initVarnockVPhoneSDK()
  await $sdkUtil.init()
  await $sdkUtil.autoStartFunctionEnable(1)
  await $sdkUtil.loginVPhoneServer('13800000001')
  await $sdkUtil.bluetoothlogin('13800000001', '', '', '')
  await $sdkUtil.exitVPhoneServer()
  expect(feedback.toast).toBeNull()
})
