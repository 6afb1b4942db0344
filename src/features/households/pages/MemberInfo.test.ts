import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs, feedback } from '@/navigation/dialogs'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { $editUserInfo } from '@/records'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import MemberInfo from './MemberInfo.vue'

const memberObj = {
  id: '3009',
  empId: '1103',
  roomId: '506',
  communityId: '203',
  isAppAddMemberCanAddCard: 1,
}
const devObj = { id: '506' }
const removal = '/sqRoomEmpRel/app/deleteById'
const lockCalls: string[] = []
let server: ReturnType<typeof startServer>

beforeEach(() => {
  server = startServer()
  server.state.people[0]!.accessToken = 'token'
  $editUserInfo({ id: '1001', accessToken: 'token' })
  simulatedDoors.reset()
  simulatedDoors.delay = 0
  lockCalls.length = 0
  simulatedDoors.onCall = (method) => lockCalls.push(method)
})

async function remove() {
  const app = await openAsPage(MemberInfo, { memberObj, devObj })
  const button = () =>
    app.findAll('button').find((one) => one.text() === '删除' && one.classes('van-button--danger'))
  await vi.waitFor(() => expect(button()).toBeDefined())
  await button()!.trigger('click')
  await vi.waitFor(() => expect(dialogs).toHaveLength(1))
}

test('whoever leaves the room leaves no key in its lock', async () => {
  await remove()
  dialogs[0]!.close(0)
  await vi.waitFor(() => expect(server.asked).toContain(removal), 8000)
  expect(lockCalls.filter((method) => method.startsWith('delete'))).toEqual([
    'deleteFingerprints',
    'deleteCard',
  ])
}, 20000)

test('nobody is removed while it is not known what the lock holds', async () => {
  await remove()
  const reach = fetch
  vi.stubGlobal('fetch', async (address: string, request: RequestInit) => {
    if (address.includes('getByRoomEmpRelId')) throw new TypeError('no connection')
    return reach(address, request)
  })
  dialogs[0]!.close(0)
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('网络超时'))
  await flushPromises()
  expect(server.asked).not.toContain(removal)
  expect(lockCalls.filter((method) => method.startsWith('delete'))).toEqual([])
})
