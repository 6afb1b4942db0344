import { expect, test, vi } from 'vitest'
import { request } from '@/request'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import type { ChargeOrder } from '../orders'
import OrderPage from './OrderPage.vue'

test('after a lost request to stop a charge, the user can try again at once', async () => {
  const server = startServer('1002')
  const charge = { deviceId: '5303', port: 1, mode: 2, payType: 6 }
  const { data } = await request<{ order: ChargeOrder }>('/chgInfo/app/startCharge', charge)
  const page = await openAsPage(OrderPage, { id: data.order.id })
  server.lose('stopCharge', false)
  const stops = () => server.asked.filter((path) => path.endsWith('stopCharge')).length
  await vi.waitFor(async () => {
    await page.find('.van-button').trigger('click')
    expect(stops()).toBe(2)
  })
})
