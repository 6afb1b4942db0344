import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import PlateField from '@/components/car-number/PlateField.vue'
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

test('a typed plate opens its own card, even if the card tapped before is still loading', async () => {
  const server = startServer('1001', { currentCommunity: { id: '201', name: '枫林小区' } })
  const form = { default: { render: () => 'form' } }
  registerPages({ '/sub-package/pages/payment/month-card-postpone': async () => form })
  const app = await openAsPage(defineComponent(() => () => h(MyCards, { kind: 'parking' })))
  const extend = () => app.findAll('button').find((button) => button.text() === '延期')!
  await vi.waitFor(() => expect(extend()).toBeDefined())

  server.hold('parkCard/app/get')
  await extend().trigger('click')
  // The server answers all later requests at once.
  server.hold('parkCard/app/get')()
  app.findAllComponents(PlateField).at(-1)!.vm.$emit('confirm', '粤B00001')
  await vi.waitFor(() => expect(stack.at(-1)?.query.item).toContain('粤B00001'))
})
