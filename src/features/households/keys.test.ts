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

test.each([
  ['card', issueCard, '/persCard/app/add', 'writeCard', 'cards', ['0012345678']],
  ['finger', enrolFinger, '/persBioFingerprint/app/register', 'deviceRegistFingerprint', 'fingerprints', []],
] as const)('the lock keeps no %s that the server refuses', async (_, give, path, learns, kept, before) => {
  const calls: string[] = []
  simulatedDoors.onCall = (method) => calls.push(method)
  const reach = fetch
  vi.stubGlobal('fetch', async (address: string, request: RequestInit) =>
    address.includes(path) ? Response.json({ code: 1, msg: 'no' }) : reach(address, request),
  )
  expect(await give(lock, member)).toMatchObject({ code: 1 })
  expect(calls).toContain(learns)
  expect(simulatedDoors.devices.get('1900000001')![kept]).toEqual(before)
})
