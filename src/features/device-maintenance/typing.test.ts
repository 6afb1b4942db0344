import type { Component } from 'vue'
import { expect, test, vi } from 'vitest'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import ApnSettings from './pages/ApnSettings.vue'
import LockTime from './pages/LockTime.vue'
import LockWakeUp from './pages/LockWakeUp.vue'
import SectorKey from './pages/SectorKey.vue'

test.each<[typed: string[], Component, field: string, operation: string, name: string, sent: unknown]>([
  [['2.5', '3'], LockTime, '[inputmode=numeric]', 'setDeviceConfig', 'openDelay', 3],
  [['2.5', '3'], LockWakeUp, '[inputmode=numeric]', 'setNBNetworkSetting', 'hbi', 3],
  [['vpdn。sh'], ApnSettings, '[type=text]', 'setAPNSetting', 'apnName', 'vpdn.sh'],
  [['A0 B1 C2 D3 E4 F5'], SectorKey, '[type=password]', 'setReadSectorKey', 'sectorKey', 'A0B1C2D3E4F5'],
])('the device gets what an installer means by %j', async (typed, form, selector, operation, name, sent) => {
  startServer('1002')
  const parameters: unknown[] = []
  simulatedDoors.onCall = (method, _, given) =>
    void (method === operation && parameters.push((given as Record<string, unknown>)[name]))
  const devObj = { deviceId: '701', devSn: '1700000001', accDoorNo: 1, cardAccMifareSection: 1 }
  const page = await openAsPage(form, { devObj })
  const field = page.get<HTMLInputElement>(`input${selector}`)
  for (const text of typed) {
    await field.setValue('')
    for (const key of text) await field.setValue(field.element.value + key)
    await page.get('form').trigger('submit')
  }
  await vi.waitFor(() => expect(parameters).toEqual([sent]))
})
