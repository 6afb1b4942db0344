import { beforeEach, expect, test } from 'vitest'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { startServer } from '@/test/server'
import { enrolFinger, issueCard, type Lock } from './keys'
import { fetchDetails, type Member } from './members'

const lock: Lock = { devSn: '1900000001' }
const member = { id: '3010', empId: '1104', roomId: '506', communityId: '203' } as Member

let server: ReturnType<typeof startServer>

beforeEach(() => {
  server = startServer('1001')
  simulatedDoors.reset()
  simulatedDoors.delay = 0
})

const keys = [
  ['card', issueCard, '/persCard/app/add', 'writeCard', 'cards', ['0012345678']],
  ['finger', enrolFinger, '/persBioFingerprint/app/register', 'deviceRegistFingerprint', 'fingerprints', []],
] as const

test.each(keys)('the lock registers no %s that the server hasn’t saved', async (_, give, path, learn) => {
  const lockCalls: string[] = []
  simulatedDoors.onCall = (method) => lockCalls.push(method)
  server.lose(path, false)
  expect(await give(lock, member)).not.toMatchObject({ code: 0 })
  expect(lockCalls).not.toContain(learn)
})

test.each(keys)('the server deletes a %s that the lock fails to register', async (_, give, __, learn) => {
  const keysOf = async () => {
    const { cardNos, persBioFingerprintList } = (await fetchDetails(member.id)).data
    return { cardNos, persBioFingerprintList }
  }
  const before = await keysOf()
  simulatedDoors.reply(learn, -106)
  expect(await give(lock, member)).toBeUndefined()
  expect(await keysOf()).toEqual(before)
})

test.each(keys)(
  'the lock registers a %s that the server has saved, even if the server’s answer gets lost',
  async (...key) => {
    const [, give, path, , kept, before] = key
    server.lose(path)
    expect(await give(lock, member)).toMatchObject({ code: 0 })
    expect(simulatedDoors.devices.get('1900000001')![kept]).toHaveLength(before.length + 1)
  },
)

test('a card that the member already had stays on the server if the lock fails to register it again', async () => {
  server.answer('checkEmpIsMadeCard', { code: 0 })
  server.answer('persCard/app/add', { code: 0 })
  const { data } = await fetchDetails('3009')
  simulatedDoors.reply('getSwipeAddCardno', { errorCode: 0, data: { cardNo: data.cardNos, cardType: 1 } })
  simulatedDoors.reply('writeCard', -106)
  await issueCard(lock, { ...data, id: '3009' })
  expect((await fetchDetails('3009')).data.cardNos).toBe(data.cardNos)
})
