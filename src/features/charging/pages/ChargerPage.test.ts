import { expect, test, vi } from 'vitest'
import { closePages, openPage } from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { wait } from '@/platform/wait'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import ChargerPage from './ChargerPage.vue'

test.each([
  ['417', '充电已开始'],
  ['418', '设备离线，无法充电'],
])('charger %s: a late “%s” names the socket, as the user may be at the next one', async (devSn, text) => {
  const server = startServer('1002')
  const page = await openAsPage(ChargerPage, { devSn, port: '1' })
  const answer = server.hold('startCharge')
  await vi.waitFor(() => page.find('.bottom-bar button').trigger('click'))
  closePages()
  await openPage('/pages/to-link/to-link', { devSn, port: '2' })
  answer()
  await vi.waitFor(() => expect(feedback.toast?.title).toContain(text))
  expect(feedback.toast?.title).toMatch(/^端口 1 /)
})

test.each([
  ['501', true],
  ['502', false],
])('charger %s: whether its space has a lock to lower: %s', async (devSn, hasLock) => {
  const server = startServer('1001')
  const page = await openAsPage(ChargerPage, { devSn })
  await vi.waitFor(() => expect(server.asked).toContain('/parkDevice/app/getLockByChgDevId'))
  await wait(50)
  expect(page.text().includes('降锁')).toBe(hasLock)
})
