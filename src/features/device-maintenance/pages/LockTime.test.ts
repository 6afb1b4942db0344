import { expect, test, vi } from 'vitest'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import LockTime from './LockTime.vue'
import LockWakeUp from './LockWakeUp.vue'

test.each([
  ['seconds', LockTime, 'setDeviceConfig', 'openDelay'],
  ['hours', LockWakeUp, 'setNBNetworkSetting', 'hbi'],
])('typed "2.5" %s aren’t sent to the device as 25', async (_, form, operation, name) => {
  startServer('1002')
  const sent: unknown[] = []
  simulatedDoors.onCall = (method, _, parameters) =>
    void (method === operation && sent.push((parameters as Record<string, unknown>)[name]))
  const page = await openAsPage(form, { devObj: { deviceId: '701', devSn: '1700000001' } })
  const field = page.get<HTMLInputElement>('input[inputmode=numeric]')
  async function submit(number: string) {
    await field.setValue('')
    for (const key of number) await field.setValue(field.element.value + key)
    await page.get('form').trigger('submit')
  }
  await submit('2.5')
  await submit('3')
  await vi.waitFor(() => expect(sent).toEqual([3]))
})
