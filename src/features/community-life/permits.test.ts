import { expect, test } from 'vitest'
import type { UserRecord } from '@/records'
import { startServer } from '@/test/server'
import { fetchPermits, passed, pending, review } from './permits'

test.each([true, false])(
  'without an answer, a permit counts as passed if the server has it: %s',
  async (arrives) => {
    const server = startServer('1002', { currentCommunity: { id: '201' } } as UserRecord)
    const { data } = await fetchPermits(String(pending))
    server.lose('updateById', arrives)
    const { code } = await review(data[0]!, passed)
    expect(code === 0).toBe(arrives)
  },
)
