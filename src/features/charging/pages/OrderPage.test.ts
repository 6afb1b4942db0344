import { expect, test, vi } from 'vitest'
import { closePages, openPage } from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { request } from '@/request'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import type { ChargeOrder } from '../orders'
import OrderPage from './OrderPage.vue'

async function start(port: number) {
  const charge = { deviceId: '5304', port, mode: 2, payType: 6 }
  const { data } = await request<{ order: ChargeOrder }>('/chgInfo/app/startCharge', charge)
  return data.order
}

test('after a lost request to stop a charge, the user can try again at once', async () => {
  const server = startServer('1002')
  const page = await openAsPage(OrderPage, { id: (await start(1)).id })
  server.lose('stopCharge', false)
  const stops = () => server.asked.filter((path) => path.endsWith('stopCharge')).length
  await vi.waitFor(async () => {
    await page.find('.van-button').trigger('click')
    expect(stops()).toBe(2)
  })
})

test('a late message names the charge that has stopped, as the user may be looking at another one', async () => {
  const server = startServer('1002')
  const [first, second] = [await start(1), await start(2)]
  const page = await openAsPage(OrderPage, { id: first.id })
  await vi.waitFor(() => expect(page.text()).toContain(first.orderNo))
  const answer = server.hold('stopCharge')
  await page.find('.van-button').trigger('click')
  closePages()
  await openPage('/pages/to-link/to-link', { id: second.id })
  answer()
  await vi.waitFor(() => expect(feedback.toast?.title).toContain('停止充电成功'))
  expect(feedback.toast?.title).toMatch(/^端口 1 /)
})
