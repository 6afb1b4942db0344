import { expect, test, vi } from 'vitest'
import { watchNetwork } from './network'

vi.mock('./shell', () => ({ inShell: true }))
vi.mock('@capacitor/network', () => ({
  Network: {
    addListener: async () => {},
    getStatus: async () => ({ connected: false, connectionType: 'wifi' }),
  },
}))

test('a network counts also where Android has its doubts', async () => {
  const tell = vi.fn<Parameters<typeof watchNetwork>[0]>()
  await watchNetwork(tell)
  expect(tell).toHaveBeenCalledWith({ networkType: 'wifi', isConnected: true })
})
