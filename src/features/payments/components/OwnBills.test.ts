import { expect, test, vi } from 'vitest'
import { dialogs } from '@/navigation/dialogs'
import { appVisible } from '@/platform/visibility'
import { wait } from '@/platform/wait'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import Bills from '../pages/Bills.vue'
import OwnBills from './OwnBills.vue'

test('when the server reorders the rooms, the page shows the room that the user has chosen or is choosing', async () => {
  const { state, asked } = startServer('1001', { currentCommunity: { id: '203', name: '安居公寓' } })
  const page = await openAsPage(OwnBills)
  await vi.waitFor(() => expect(page.text()).toContain('/301'))
  await page
    .findAll('button')
    .find((one) => one.text() === '切换')!
    .trigger('click')
  state.memberships.reverse()
  const before = asked.length
  appVisible.value = false
  await page.vm.$nextTick()
  appVisible.value = true
  await vi.waitFor(() => expect(asked.length).toBeGreaterThan(before))
  await wait(50)
  expect(page.text()).toContain('/301')

  const { sheet, close } = dialogs[0]!
  close(sheet!.items.findIndex((room) => room.endsWith('302')))
  await vi.waitFor(() => expect(page.text()).toContain('/302'))
})

test.each<[string, Record<string, unknown>]>([
  ['a web page', { platformType: '1', communityId: '203' }],
  ['a purchase', { item: { communityId: '203', accessToken: 'token', orderIds: 'WY5077700' } }],
])('bills opened from %s load in one request and show their rooms', async (_, values) => {
  const { asked } = startServer('1001')
  const page = await openAsPage(Bills, values)
  await vi.waitFor(() => {
    const titles = page.findAll('.record-card h2').map((title) => title.text())
    expect(titles[0]).toMatch(/月 南楼\/301$/)
    expect(titles).toContain('第1期维修分摊 南楼/302')
  })
  expect(asked.filter((path) => path.includes('PaymentRecord/app/list'))).toHaveLength(1)
})
