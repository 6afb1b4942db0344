import { expect, test, vi } from 'vitest'
import { openPage, registerPages } from '@/navigation'
import { dialogs } from '@/navigation/dialogs'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import Bill from './Bill.vue'

const chat = vi.hoisted(() => ({ pay: vi.fn(() => new Promise(() => {})) }))
vi.mock('@/platform/chatApp', () => ({ chatSignInCode: async () => 'code', chatApp: async () => chat }))
vi.mock('../bills', async (importOriginal) => {
  const { fetchBill } = await importOriginal<typeof import('../bills')>()
  return {
    async fetchBill(id: string) {
      const answer = await fetchBill(id)
      return { ...answer, data: { ...answer.data, detailList: null } }
    },
  }
})

test('an unknown payment for one bill raises no question about another, even if they have no lines', async () => {
  startServer('1001')
  await openAsPage({ render: () => null })
  const page = '/sub-package/pages/payment/billing-detail'
  registerPages({ [page]: async () => ({ default: Bill }) })
  const item = { communityId: '201', accessToken: 'token' }

  await openPage(page, { id: '5017701', item })
  await vi.waitFor(() => expect(chat.pay).toHaveBeenCalledTimes(1))
  await openPage(page, { id: '5017702', item })
  await vi.waitFor(() => expect(chat.pay.mock.calls.length + dialogs.length).toBe(2))
  expect(dialogs).toHaveLength(0)
})
