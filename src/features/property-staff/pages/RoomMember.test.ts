import { expect, test, vi } from 'vitest'
import { openPage, stack } from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import RoomMember from './RoomMember.vue'

test.each([
  ['has got another address', '修改成功', ['/app/sample/avatar-1.png?signed=2']],
  ['has been deleted', '住户信息已更新，请返回后重新编辑', []],
])('a member is saved whose photo %s since the form opened: %s', async (_, text, addresses) => {
  const { state } = startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
  const page = await openAsPage(RoomMember, { house: { roomId: '3001' }, type: '1' })
  await vi.waitFor(() => expect(page.find('form').exists()).toBe(true))
  state.faces = addresses.map((faceImage) => ({ ...state.faces[0]!, faceImage }))
  await page.find('form').trigger('submit')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe(text))
  expect(state.faces.map(({ faceImage }) => faceImage)).toEqual(addresses)
})

test('a member’s second card keeps its last digit while the first one is corrected', async () => {
  const { state } = startServer('1002', { currentCommunity: { id: '203', name: '安居公寓' } })
  state.memberships.find(({ id }) => id === '3009')!.cardNos = ['0011223344', '0011223366']
  const page = await openAsPage(RoomMember, { house: { roomId: '3009' }, type: '1' })
  await vi.waitFor(() => expect(page.find('form').exists()).toBe(true))
  const cards = page.get<HTMLInputElement>('[name=cardNo]')
  await cards.setValue('001122334,0011223366')
  await cards.setValue('0011223345,0011223366')
  expect(cards.element.value).toBe('0011223345,0011223366')
})

test('saving a member also closes the form that stayed open below after a lost answer', async () => {
  startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
  const values = { house: { roomId: '3001' }, type: '1' }
  const page = await openAsPage(RoomMember, values)
  await vi.waitFor(() => expect(page.findAll('form')).toHaveLength(1))
  await openPage('/pages/main/main')
  await openPage('/pages/to-link/to-link', values)
  await vi.waitFor(() => expect(page.findAll('form')).toHaveLength(2))
  await page.findAll('form')[1]!.trigger('submit')
  await vi.waitFor(() => expect(stack.map(({ path }) => path)).toEqual(['/pages/main/main']), 4000)
})
