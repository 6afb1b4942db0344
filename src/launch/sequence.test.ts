import { expect, test, vi } from 'vitest'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { rebuildAppInfo } from '@/records'
import { startServer } from '@/test/server'
import { startServices } from './sequence'

test('the push service starts before the app registers the user with it', async () => {
  const phone = { platform: 'android', brand: 'Xiaomi', system: '', osName: '', model: '', language: '' }
  rebuildAppInfo({ ...phone, appVersion: '' })
  startServer('1001', { phone: '13800000001' })
  const calls: string[] = []
  simulatedDoors.onCall = (method) => calls.push(method)

  startServices()
  await vi.waitFor(() => expect(calls).toContain('registerPushSDK'))
  expect(calls.filter((call) => /PushSDK/.test(call))).toEqual(['initPushSDK', 'registerPushSDK'])
})
