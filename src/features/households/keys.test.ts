import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/navigation/dialogs'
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
  return () => vi.useRealTimers()
})

/** Has the lock's pauses pass at once. */
async function soon<Result>(work: Promise<Result>) {
  const state = { isOver: false }
  void work.finally(() => (state.isOver = true))
  while (!state.isOver) {
    await new Promise((next) => setImmediate(next))
    await vi.advanceTimersByTimeAsync(100)
  }
  return work
}

const keys = [
  ['card', issueCard, '/persCard/app/add', 'deleteCard', 'cards', ['0012345678']],
  ['finger', enrolFinger, '/persBioFingerprint/app/register', 'deleteFingerprints', 'fingerprints', []],
] as const
test.each(keys)(
  'the lock keeps no %s that the server refuses; where it doesn’t forget it, the user is told',
  async (_, give, path, forgets, kept, before) => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
    // It is busy for a moment with what it has just learnt.
    let learntAt = 0
    simulatedDoors.onCall = (method) => {
      if (method !== forgets) learntAt = Date.now()
      else if (Date.now() - learntAt < 1500) simulatedDoors.reply(forgets, -107)
    }
    const reach = fetch
    vi.stubGlobal('fetch', async (address: string, request: RequestInit) =>
      address.includes(path) ? Response.json({ code: 1, msg: 'no' }) : reach(address, request),
    )
    expect(await soon(give(lock, member))).toMatchObject({ code: 1 })
    expect(simulatedDoors.devices.get('1900000001')![kept]).toEqual(before)

    simulatedDoors.reply(forgets, -106)
    await soon(give(lock, member))
    expect(feedback.toast?.title).toContain('删除失败')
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
