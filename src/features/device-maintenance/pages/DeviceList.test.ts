import { expect, test, vi } from 'vitest'
import { setLocale } from '@/locale'
import { registerPages } from '@/navigation'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { pages } from '../routes'
import DeviceList from './DeviceList.vue'

await setLocale('zh-CN')

test('a replaced device can’t be replaced again by its old serial while the list reloads', async () => {
  const server = startServer('1002', { currentCommunity: { id: '203', name: '安居公寓', industryType: 3 } })
  registerPages(pages)
  const app = await openAsPage(DeviceList)
  await vi.waitFor(() => expect(app.text()).toContain('1900000001'), 8000)
  await app
    .findAll('button')
    .find((button) => button.text() === '更换设备')!
    .trigger('click')
  await vi.waitFor(() => app.find('form input').setValue('1900000099'))
  server.hold('getAppDevAuthorizeList')
  await app.find('form').trigger('submit')
  await vi.waitFor(() => expect(app.find('form').exists()).toBe(false), 8000)
  expect(app.text()).not.toContain('1900000001')
  expect(app.text()).toContain('1900000099')
})
