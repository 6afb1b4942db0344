import { expect, test, vi } from 'vitest'
import { getChargingarea } from './opening'

const opened = vi.hoisted(() => vi.fn())
vi.mock('@/navigation', async (original) => ({ ...(await original<object>()), openPage: opened }))
vi.mock('./chargers', () => ({ fetchChargeDevice: async () => ({ code: 0 }) }))

test('who scans another charger before the first one has opened gets that one', async () => {
  await Promise.all(['417', '418'].map((devSn) => getChargingarea({ devSn })))
  expect(opened.mock.calls).toEqual([[expect.any(String), { devSn: '418', port: '' }]])
})
