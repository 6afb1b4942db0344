import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { closePages, currentPage, registerPages } from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { $editUserInfo } from '@/records'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { coupons } from '../../../../server/venues'
import CouponField from './CouponField.vue'
import ProductField from './ProductField.vue'
import TimeField from './TimeField.vue'
import VenueForm from './VenueForm.vue'

vi.mock('@/platform/chatApp', () => ({
  chatSignInCode: async () => 'code',
  chatApp: async () => ({ pay: async () => (coupons[0]!.isUsable = 0) }),
}))

test('the form names the community of a space outside the current one', async () => {
  const { state } = startServer('1001')
  $editUserInfo('currentCommunity', state.communities[1])
  const page = await openAsPage({ render: () => h(VenueForm, { id: '47' }) })
  await vi.waitFor(() => expect(page.text()).toContain(state.communities[0]!.name))
})

test('after the payment, the form doesn’t ask for the price again, and another tap opens the booking', async () => {
  const server = startServer('1001')
  $editUserInfo('currentCommunity', server.state.communities[0])
  const page = await openAsPage({ render: () => h(VenueForm, { id: '47' }) })
  await vi.waitFor(() => expect(page.find('.product-row').exists()).toBe(true))
  const day = new Date(Date.now() + 3 * 24 * 3600_000).toISOString().slice(0, 10)
  page
    .getComponent(TimeField)
    .vm.$emit('update:modelValue', { startTime: `${day} 17:00:00`, endTime: `${day} 19:00:00` })
  await page.getComponent(ProductField).get('.van-stepper__plus').trigger('click')
  page.getComponent(CouponField).vm.$emit('update:modelValue', [coupons[0]!.id])
  await vi.waitFor(() => expect(page.text()).toContain('￥13.00'))

  const before = server.asked.length
  await page.get('.bottom-bar .van-button').trigger('click')
  // The list of bookings would open now, but this test has no such page.
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('暂不支持该功能'))
  expect(server.asked.slice(before)).toContain('/omSite/app/payOmSiteAndServiceAppt')
  expect(server.asked.slice(before)).not.toContain('/omSite/app/getOmSiteAndServiceInfo')

  feedback.toast = null
  await vi.waitFor(() => expect(page.find('.van-button--loading').exists()).toBe(false))
  await page.get('.bottom-bar .van-button').trigger('click')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('暂不支持该功能'))
  expect(server.asked.filter((path) => path.endsWith('payOmSiteAndServiceAppt'))).toHaveLength(1)
})

test('if nobody knows whether the booking exists, the list of bookings opens on top of the form', async () => {
  const server = startServer('1001')
  $editUserInfo('currentCommunity', server.state.communities[0])
  const page = await openAsPage({ render: () => h(VenueForm, { id: '47' }) })
  const bookings = '/om-site/pages/reservation-site-list/reservation-site-list'
  registerPages({ [bookings]: async () => ({ default: { render: () => h('p') } }) })
  await vi.waitFor(() => expect(page.find('textarea').exists()).toBe(true))
  await page.get('textarea').setValue('两把钥匙')
  const day = new Date(Date.now() + 3 * 24 * 3600_000).toISOString().slice(0, 10)
  page
    .getComponent(TimeField)
    .vm.$emit('update:modelValue', { startTime: `${day} 17:00:00`, endTime: `${day} 19:00:00` })
  await vi.waitFor(() => expect(page.text()).toContain('总金额'))

  server.lose('payOmSiteAndServiceAppt', false)
  await page.get('.bottom-bar .van-button').trigger('click')
  await vi.waitFor(() => expect(currentPage()?.path).toBe(bookings))
  closePages()
  expect(page.get('textarea').element.value).toBe('两把钥匙')
})
