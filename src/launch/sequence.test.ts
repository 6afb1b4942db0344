import { expect, test, vi } from 'vitest'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { store } from '@/platform/storage'
import { rebuildAppInfo } from '@/records'
import { startServices } from './sequence'

vi.mock('@/platform/http', async (original) => ({
  ...(await original<object>()),
  sendHttp: async () => ({ status: 200, body: { code: 0 } }),
}))

test('the push service starts before the app registers the user with it', async () => {
  const phone = { platform: 'android', brand: 'Xiaomi', system: '', osName: '', model: '', language: '' }
  rebuildAppInfo({ ...phone, appVersion: '' })
  store('userInfo', { phone: '13800000001', accessToken: 'token' })
  const calls: string[] = []
  simulatedDoors.onCall = (method) => calls.push(method)

  startServices()
  await vi.waitFor(() => expect(calls).toContain('registerPushSDK'))
  expect(calls.filter((call) => /PushSDK/.test(call))).toEqual(['initPushSDK', 'registerPushSDK'])
})
