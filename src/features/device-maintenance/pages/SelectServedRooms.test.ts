import { expect, test, vi } from 'vitest'
import { setLocale } from '@/locale'
import { closePages, registerPages } from '@/navigation'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { pages } from '../routes'
import { fetchDevices } from '../deviceList'
import SelectServedRooms from './SelectServedRooms.vue'

await setLocale('zh-CN')

test.each(['arrives', 'is lost'])('the next owner gets no earlier rooms if the answer %s', async (fate) => {
  const server = startServer('1002', { currentCommunity: { id: '203', name: '安居公寓' } })
  registerPages(pages)
  const [device] = (await fetchDevices('203', [])).data
  const devObj = { ...device, category: 0 }
  const app = await openAsPage(SelectServedRooms, { devObj })
  const ticked = () =>
    app.findAll<HTMLInputElement>('article input[type=checkbox]').filter(({ element }) => element.checked)
      .length

  await vi.waitFor(() => app.find('article input[type=checkbox]').setValue())
  expect(ticked()).toBe(1)
  await app
    .findAll('button')
    .find((button) => button.text() === '下一步')!
    .trigger('click')
  await vi.waitFor(() => app.find('input[type=tel]').setValue('13800000003'))
  await app.find('form').trigger('submit')
  await vi.waitFor(() => expect(app.text()).toContain('李想'))
  if (fate === 'is lost') server.lose('saveBatchBindOwner')
  await app.find('form').trigger('submit')
  if (fate === 'is lost') await vi.waitFor(() => expect(ticked()).toBe(0))
  else await vi.waitFor(() => expect(app.text()).toContain('完成安装'), 5000)
  closePages()
  // The form for the owner must be gone, as it would send the same rooms again.
  await vi.waitFor(() => expect(app.find('input[type=tel]').exists()).toBe(false))
  expect(ticked()).toBe(0)
})
