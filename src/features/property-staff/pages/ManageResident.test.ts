import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { openPage, stack } from '@/navigation'
import { dialogs, feedback } from '@/navigation/dialogs'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import ManageResident from './ManageResident.vue'

async function openResident() {
  const server = startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
  const page = await openAsPage(ManageResident, { id: '1101' })
  const button = (text: string) => page.findAll('button').find((one) => one.text() === text)
  await vi.waitFor(() => expect(button('编辑')).toBeDefined())
  return { server, page, button }
}

test('saving an open form doesn’t take away a card that the resident has got meanwhile', async () => {
  const { server, button } = await openResident()
  await button('编辑')!.trigger('click')
  await vi.waitFor(() => expect(button('保存')).toBeDefined())
  server.state.memberships.find(({ id }) => id === '3002')!.cardNos.push('0011223344')
  await button('保存')!.trigger('click')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('住户信息已更新，请返回后重新编辑'))
  expect(server.asked).not.toContain('/persEmpHousehold/app/updateById')
})

test('staff can save a resident whom they have edited', async () => {
  const { server, page, button } = await openResident()
  await button('编辑')!.trigger('click')
  await vi.waitFor(() => expect(button('保存')).toBeDefined())
  await page.get('[name=name]').setValue('王芳')
  await button('保存')!.trigger('click')
  await vi.waitFor(() => expect(server.state.people.find(({ id }) => id === '1101')!.realName).toBe('王芳'))
})

test('a phone number with a digit too many isn’t saved', async () => {
  const { server, page, button } = await openResident()
  await button('编辑')!.trigger('click')
  await vi.waitFor(() => expect(button('保存')).toBeDefined())
  await page.get('[name=phone]').setValue('139000001011')
  await button('保存')!.trigger('click')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('请输入正确手机号'))
  expect(server.asked).not.toContain('/persEmpHousehold/app/updateById')
})

test('staff can’t delete a resident whom a colleague has just moved to another room', async () => {
  const { server, button } = await openResident()
  server.state.memberships.find(({ id }) => id === '3002')!.roomId = '502'
  await button('删除')!.trigger('click')
  await vi.waitFor(() => expect(dialogs).toHaveLength(1))
  dialogs[0]!.close(0)
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('住户信息已更新，请重新核对'))
  expect(server.asked).not.toContain('/persEmpHousehold/app/delByIds')
})

test('Enter in the last text field doesn’t save a new resident before their rooms are chosen', async () => {
  const { asked } = startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
  const page = await openAsPage(ManageResident)
  await page.get('[name=name]').setValue('王芳')
  await page.get('select').setValue('1')
  await page.get('[name=certNo]').trigger('keypress', { key: 'Enter', keyCode: 13 })
  await flushPromises()
  expect(asked).not.toContain('/persEmpHousehold/app/add')
})

test('adding a resident also closes the form that stayed open below after a lost answer', async () => {
  startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
  const page = await openAsPage(ManageResident)
  await openPage('/pages/main/main')
  await openPage('/pages/to-link/to-link')
  await vi.waitFor(() => expect(page.findAll('form')).toHaveLength(2))
  const form = page.findAll('form')[1]!
  await form.get('[name=name]').setValue('王芳')
  await form.get('select').setValue('1')
  await form.trigger('submit')
  await vi.waitFor(() => expect(stack.map(({ path }) => path)).toEqual(['/pages/main/main']), 4000)
})
