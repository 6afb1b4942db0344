import { expect, test, vi } from 'vitest'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { createNotificationChannel } from '@/platform/push'
import { rebuildAppInfo } from '@/records'
import { $sdkUtil } from '.'

vi.mock('@/platform/push')

test.each([
  ['ios', 'apple', ['initBluetooth'], 0],
  ['android', 'OPPO', ['initEID', 'initBluetooth'], 1],
  ['android', 'vivo', ['initEID', 'initBluetooth'], 0],
  ['android', 'Xiaomi', ['initEID', 'initBluetooth', 'initPushSDK'], 0],
])('on %s by %s, the app starts %j', async (platform, brand, started, channels) => {
  const others = { system: '', osName: '', model: '', language: '', appVersion: '' }
  rebuildAppInfo({ platform, brand, ...others })
  const calls: string[] = []
  simulatedDoors.onCall = (method) => calls.push(method)
  vi.mocked(createNotificationChannel).mockClear()

  await $sdkUtil.init()
  await vi.waitFor(() => expect(calls).toEqual(started))
  expect(createNotificationChannel).toHaveBeenCalledTimes(channels)
})
