import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { openAddress, writeAddress } from '@/navigation'
import { dialogs, feedback } from '@/navigation/dialogs'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { wait } from '@/platform/wait'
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
  server = startServer('1001')
  simulatedDoors.reset()
  simulatedDoors.delay = 0
  lockCalls.length = 0
  simulatedDoors.onCall = (method) => lockCalls.push(method)
})

const press = async (app: Awaited<ReturnType<typeof openAsPage>>, text: string) => {
  const button = () => app.findAll('button').findLast((one) => one.text() === text)
  await vi.waitFor(() => expect(button()).toBeDefined())
  await button()!.trigger('click')
  await vi.waitFor(() => expect(dialogs).toHaveLength(1))
}

async function remove() {
  const app = await openAsPage(MemberInfo, { memberObj, devObj })
  await press(app, '删除')
}

test.each([
  ['', 0],
  [', even if deleting their fingerprints fails', 59],
])(
  'removing a member deletes their card from the lock%s',
  async (_, code) => {
    simulatedDoors.reply('deleteFingerprints', code)
    await remove()
    dialogs[0]!.close(0)
    if (code) {
      await vi.waitFor(() => expect(dialogs[0]?.modal?.content).toContain('指纹删除失败'), 8000)
      dialogs[0]!.close(0)
    }
    await vi.waitFor(() => expect(server.asked).toContain(removal), 8000)
    expect(lockCalls.filter((method) => method.startsWith('delete'))).toEqual([
      'deleteFingerprints',
      'deleteCard',
    ])
  },
  20000,
)

test('the app doesn’t remove a member if the list of their keys fails to load', async () => {
  await remove()
  server.lose('getByRoomEmpRelId', false)
  dialogs[0]!.close(0)
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('网络超时'))
  await flushPromises()
  expect(server.asked).not.toContain(removal)
  expect(lockCalls.filter((method) => method.startsWith('delete'))).toEqual([])
})

test('if the server refuses to send the lock, a member with keys shows but isn’t removed', async () => {
  const path = '/devDevice/app/getByRoomId'
  server.refuse(path)
  await remove()
  dialogs[0]!.close(0)
  await vi.waitFor(() => expect(server.asked.filter((asked) => asked === path)).toHaveLength(2))
  await flushPromises()
  expect(server.asked).not.toContain(removal)
})

test('the app writes a card to the shown member’s own lock, even if a link names another one', async () => {
  const app = await openAsPage(MemberInfo, { memberObj, devObj })
  const forged = {
    memberObj: { ...memberObj, id: '3010', roomId: '507' },
    devObj: { id: '507', devSn: '1900000002', appEkey: 'key' },
  }
  await openAddress(writeAddress('/pages/to-link/to-link', forged))
  const locks: unknown[] = []
  simulatedDoors.onCall = (method, device) =>
    method === 'writeCard' && locks.push((device as { devSn: string }).devSn)
  await vi.waitFor(() => expect(app.text()).toContain('林芳'))
  await press(app, '开卡')
  dialogs[0]!.close(0)
  await vi.waitFor(() => expect(dialogs[0]?.modal).toBeDefined())
  dialogs[0]!.close(0)
  const holder = () => server.state.memberships.find(({ cardNos }) => cardNos.includes('0087654321'))
  await vi.waitFor(() => expect(holder()?.id).toBe('3010'), 4000)
  await vi.waitFor(() => expect(locks).toEqual(['1900000001']))
})

test('a resident who has moved out can’t delete a card from the lock', async () => {
  const app = await openAsPage(MemberInfo, { memberObj, devObj })
  const deleteButton = () => app.find('[aria-label="删除 0011223344"]')
  await vi.waitFor(() => expect(deleteButton().exists()).toBe(true))
  server.refuse('getByRoomEmpRelId', '无权限')
  await deleteButton().trigger('click')
  await vi.waitFor(() => expect(dialogs).toHaveLength(1))
  dialogs[0]!.close(0)
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('无权限'))
  // The app would wait two seconds before it asks the lock.
  await wait(2200)
  expect(lockCalls).not.toContain('deleteCard')
})

test('a card that another member has received meanwhile isn’t deleted', async () => {
  const app = await openAsPage(MemberInfo, { memberObj, devObj })
  const deleteButton = () => app.find('[aria-label="删除 0011223344"]')
  await vi.waitFor(() => expect(deleteButton().exists()).toBe(true))
  const cardsOf = (id: string) => server.state.memberships.find((one) => one.id === id)!.cardNos
  cardsOf('3010').push(...cardsOf('3009').splice(0))
  await deleteButton().trigger('click')
  await vi.waitFor(() => expect(dialogs).toHaveLength(1))
  dialogs[0]!.close(0)
  await vi.waitFor(() => expect(deleteButton().exists()).toBe(false), 4000)
  expect(lockCalls).not.toContain('deleteCard')
  expect(cardsOf('3010')).toContain('0011223344')
})
