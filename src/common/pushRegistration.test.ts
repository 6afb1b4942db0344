import { expect, test, vi } from 'vitest'
import { pushClientId } from '@/platform/push'
import { readStored, removeStored } from '@/platform/storage'
import { ask } from '@/request'
import { reportPushClient } from './pushRegistration'

vi.mock(import('@/platform/push'), async (actual) => ({ ...(await actual()), pushClientId: vi.fn() }))
vi.mock(import('@/request'), async (actual) => ({ ...(await actual()), ask: vi.fn() }))

test('the app reports its push id again until the server has accepted it', async () => {
  removeStored('uniPushCid')
  vi.mocked(pushClientId).mockResolvedValue('client-1')
  const answer = (code: number) => vi.mocked(ask).mockResolvedValueOnce({ code, msg: '', data: undefined })
  answer(-1)
  await reportPushClient()
  expect(readStored('uniPushCid')).toBeUndefined()
  answer(0)
  await reportPushClient()
  expect(readStored('uniPushCid')).toBe('client-1')
  await reportPushClient()
  expect(ask).toHaveBeenCalledTimes(2)
})
