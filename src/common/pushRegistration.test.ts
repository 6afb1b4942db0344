import { expect, test, vi } from 'vitest'
import { registerPushClient } from '@/platform/push'
import { readStored, removeStored } from '@/platform/storage'
import { request } from '@/request'
import { reportPushClient } from './pushRegistration'

vi.mock(import('@/platform/push'), async (actual) => ({ ...(await actual()), registerPushClient: vi.fn() }))
vi.mock(import('@/request'), async (actual) => ({ ...(await actual()), request: vi.fn() }))

test('the app reports its push id again until the server has accepted it', async () => {
  removeStored('uniPushCid')
  vi.mocked(registerPushClient).mockResolvedValue('client-1')
  const answer = (code: number) =>
    vi.mocked(request).mockResolvedValueOnce({ code, msg: '', data: undefined })
  answer(-1)
  await reportPushClient()
  expect(readStored('uniPushCid')).toBeUndefined()
  answer(0)
  await reportPushClient()
  expect(readStored('uniPushCid')).toBe('client-1')
  await reportPushClient()
  expect(request).toHaveBeenCalledTimes(2)
})
