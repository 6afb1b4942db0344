import { beforeEach, expect, test, vi } from 'vitest'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { $editUserInfo } from '@/records'
import { startServer } from '@/test/server'
import { enrolFinger, issueCard, type Lock } from './keys'
import type { Member } from './members'

const lock: Lock = { devSn: '1900000001' }
const member = { id: '3010', empId: '1104', roomId: '506', communityId: '203' } as Member

beforeEach(() => {
  startServer().state.people[0]!.accessToken = 'token'
  $editUserInfo({ id: '1001', accessToken: 'token' })
  simulatedDoors.reset()
  simulatedDoors.delay = 0
})

const keys = [
  ['card', issueCard, '/persCard/app/add', 'writeCard', 'cards', ['0012345678']],
  ['finger', enrolFinger, '/persBioFingerprint/app/register', 'deviceRegistFingerprint', 'fingerprints', []],
] as const
test.each(keys)(
  'the lock keeps no %s that the server refuses',
  async (_, give, path, learns, kept, before) => {
    const calls: string[] = []
    simulatedDoors.onCall = (method) => calls.push(method)
    const reach = fetch
    vi.stubGlobal('fetch', async (address: string, request: RequestInit) =>
      address.includes(path) ? Response.json({ code: 1, msg: 'no' }) : reach(address, request),
    )
    expect(await give(lock, member)).toMatchObject({ code: 1 })
    expect(calls).toContain(learns)
    expect(simulatedDoors.devices.get('1900000001')![kept]).toEqual(before)
  },
)

test.each(keys)(
  'the lock keeps a %s that the server has taken, also where its answer is lost',
  async (...key) => {
    const [, give, path, , kept, before] = key
    const reach = fetch
    vi.stubGlobal('fetch', async (address: string, request: RequestInit) => {
      const answer = await reach(address, request)
      if (address.includes(path)) throw new TypeError('no connection')
      return answer
    })
    expect(await give(lock, member)).toMatchObject({ code: 0 })
    expect(simulatedDoors.devices.get('1900000001')![kept]).toHaveLength(before.length + 1)
  },
)
