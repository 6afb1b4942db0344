import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent } from 'vue'
import { stack } from '@/navigation'
import { wait } from '@/platform/wait'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { useDevice } from './device'
import { fetchDevices } from './deviceList'

afterEach(() => void vi.useRealTimers())

const DevicePage = defineComponent(() => {
  useDevice()
  return () => null
})

test.each([
  [6, 2],
  [7, 1],
])(
  'after %i days offline, opening a device from a list left open results in %i open pages',
  async (days, pages) => {
    const server = startServer('1002', { currentCommunity: { id: '201', name: '' } })
    const devObj = (await fetchDevices('201', [])).data[0]!
    server.offline = true
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + days * 24 * 3600_000 })
    await openAsPage(DevicePage, { devObj })
    await wait(100)
    expect(stack).toHaveLength(pages)
  },
)

test('a device that the server has removed can’t be opened, even if the list still shows it', async () => {
  const server = startServer('1002', { currentCommunity: { id: '201', name: '' } })
  const devObj = (await fetchDevices('201', [])).data[0]!
  server.answer('getAppDevAuthorizeList', { code: 0, data: [] })
  await fetchDevices('201', [])
  await openAsPage(DevicePage, { devObj })
  await vi.waitFor(() => expect(stack).toHaveLength(1))
})
