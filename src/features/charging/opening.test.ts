import { expect, test, vi } from 'vitest'
import { getChargingarea } from './opening'

const opened = vi.hoisted(() => vi.fn())
vi.mock('@/navigation', async (original) => ({ ...(await original<object>()), openPage: opened }))
vi.mock('./chargers', () => ({ fetchChargerAndWallet: async () => ({ code: 0 }) }))

test('only the second charger opens when the user scans two in quick succession', async () => {
  await Promise.all(['417', '418'].map((devSn) => getChargingarea({ devSn })))
  expect(opened.mock.calls).toEqual([[expect.any(String), { devSn: '418', port: '' }]])
})
