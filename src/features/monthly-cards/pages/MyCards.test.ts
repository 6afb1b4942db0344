import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { registerPages, stack } from '@/navigation'
import { removeStored } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import MyCards from './MyCards.vue'

const signInPage = '/sub-package/pages/login/login'

test.each([
  ['a scanned community', 'opens', { scene: '202' }],
  ['the user’s own community', 'doesn’t open', {}],
])('if the server refuses the settings of %s, the sign-in page %s', async (_, opens, query) => {
  const server = startServer('1001', { currentCommunity: { id: '201', name: '枫林小区' } })
  removeStored('homeInfo')
  server.refuse('getHomePageData')
  registerPages({ [signInPage]: async () => ({ default: { render: () => 'sign in' } }) })
  const page = defineComponent(() => () => h(MyCards, { kind: 'parking' }))
  await openAsPage(page, query)
  await vi.waitFor(() => expect(server.asked.join()).toContain('getHomePageData'))
  for (let round = 0; round < 9; round++) await flushPromises()
  expect(stack.at(-1)?.path === signInPage).toBe(opens === 'opens')
})
