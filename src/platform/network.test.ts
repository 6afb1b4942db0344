import { expect, test, vi } from 'vitest'
import { watchNetwork } from './network'

vi.mock('./shell', () => ({ inShell: true }))
vi.mock('@capacitor/network', () => ({
  Network: {
    addListener: async () => {},
    getStatus: async () => ({ connected: false, connectionType: 'wifi' }),
  },
}))

test('the phone counts as online on Wi-Fi even if Android reports no connection', async () => {
  const tell = vi.fn<Parameters<typeof watchNetwork>[0]>()
  await watchNetwork(tell)
  expect(tell).toHaveBeenCalledWith({ networkType: 'wifi', isConnected: true })
})
