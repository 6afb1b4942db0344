import { expect, test, vi } from 'vitest'
import { registerPushClient } from '@/platform/push'
import { readStored, removeStored } from '@/platform/storage'
import { startServer } from '@/test/server'
import { reportPushClient } from './pushRegistration'

vi.mock(import('@/platform/push'), async (actual) => ({ ...(await actual()), registerPushClient: vi.fn() }))

test('the app reports its push id again until the server has accepted it', async () => {
  const server = startServer('1001')
  removeStored('uniPushCid')
  vi.mocked(registerPushClient).mockResolvedValue('client-1')
  const accept = server.refuse('uploadLoginInfo')
  await reportPushClient()
  expect(readStored('uniPushCid')).toBeUndefined()
  accept()
  await reportPushClient()
  expect(readStored('uniPushCid')).toBe('client-1')
  await reportPushClient()
  expect(server.asked).toHaveLength(2)
})
