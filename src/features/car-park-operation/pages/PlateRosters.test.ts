import { expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { registerPages, currentPage } from '@/navigation'
import { dialogs, feedback } from '@/navigation/dialogs'
import { store } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { plateRosters } from '../../../../server/plateRosters'
import PlateRosters from './PlateRosters.vue'

test('the editor opens with a car’s current plate after a colleague has changed it', async () => {
  const server = startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
  store('homeInfo', { permList: ['park:parkRoster:update'] })
  const editor = '/sub-package1/pages/parkHelper/newListModal'
  const page = await openAsPage(PlateRosters)
  registerPages({ [editor]: async () => ({ default: defineComponent(() => () => h('p')) }) })
  const edit = () => page.findAll('button').find((one) => one.text() === '编辑')
  await vi.waitFor(() => expect(edit()).toBeDefined())
  plateRosters.entries[0]!.carNo = '粤B99999'
  const accept = server.refuse('')
  await edit()!.trigger('click')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('系统繁忙'))
  accept()
  await vi.waitFor(async () => {
    await edit()!.trigger('click')
    expect(currentPage()!.path).toBe(editor)
  })
  expect(JSON.stringify(currentPage()!.query)).toContain('粤B99999')
})

test('staff who find a plate and delete it keep the one with which a colleague has replaced it', async () => {
  startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
  store('homeInfo', { permList: ['park:parkRoster:remove'] })
  const entry = plateRosters.entries[0]!
  const page = await openAsPage(PlateRosters)
  await page.get('input').setValue(entry.carNo)
  const remove = () => page.findAll('button').filter((one) => one.text() === '删除')
  await vi.waitFor(() => expect(remove()).toHaveLength(1))
  entry.carNo = '粤C77777'
  await remove()[0]!.trigger('click')
  await vi.waitFor(() => expect(dialogs).toHaveLength(1))
  dialogs[0]!.close(0)
  await vi.waitFor(() => expect(feedback.toast).toBeTruthy())
  expect(plateRosters.entries).toContain(entry)
})

test('staff can delete the oldest entry of a car that visits often', async () => {
  startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
  store('homeInfo', { permList: ['park:parkRoster:remove'] })
  const visits = Array.from({ length: 11 }, (_, at) => ({ ...plateRosters.entries[0]!, id: `88${at}` }))
  plateRosters.entries = visits
  const page = await openAsPage(PlateRosters)
  const remove = () => page.findAll('button').filter((one) => one.text() === '删除')
  await vi.waitFor(() => expect(remove()).toHaveLength(10))
  await page.getComponent({ name: 'PagedList' }).props().list.loadMore()
  await remove()[10]!.trigger('click')
  await vi.waitFor(() => expect(dialogs).toHaveLength(1))
  dialogs[0]!.close(0)
  await vi.waitFor(() => expect(plateRosters.entries).toHaveLength(10))
})
