import { expect, test, vi } from 'vitest'
import { openAddress, openPage, refreshCurrentPage, registerPages } from '@/navigation'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import PreDeposit from './PreDeposit.vue'

const page = '/sub-package/pages/payment/pre-deposit/pre-deposit'

test('a payment requested by a link waits until the user confirms the amount', async () => {
  const server = startServer('1001', { currentCommunity: { id: '201', name: '枫林小区' } })
  const paying = () => server.asked.filter((path) => path.includes('/payConfig/')).length
  const app = await openAsPage({ render: () => null })
  registerPages({ [page]: async () => ({ default: PreDeposit }) })

  await openAddress(`${page}?platformType=2&communityId=201&fee=5000.00`)
  await vi.waitFor(() => expect(app.find('dialog form input').element).toHaveProperty('value', '5000.00'))
  expect(paying()).toBe(0)
  // Opened by another page, where the user has already seen the amount.
  await openPage(page, { platformType: 2, communityId: 201, fee: '5000.00' })
  await vi.waitFor(() => expect(paying()).toBe(1))
})

test('when the server reorders the rooms, the money still goes to the room on screen', async () => {
  const { state } = startServer('1001', { currentCommunity: { id: '203', name: '安居公寓' } })
  const app = await openAsPage(PreDeposit)
  await vi.waitFor(() => expect(app.text()).toContain('/301'))
  state.memberships.reverse()
  await refreshCurrentPage()
  expect(app.text()).toContain('/301')
})
