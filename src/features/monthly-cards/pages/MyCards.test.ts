import { flushPromises, type VueWrapper } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import PlateField from '@/components/car-number/PlateField.vue'
import { registerPages, stack } from '@/navigation'
import { removeStored } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import MyCards from './MyCards.vue'

const signInPage = '/sub-package/pages/login/login'
const buttonOf = (app: VueWrapper, text: string) => app.findAll('button').find((one) => one.text() === text)!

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

test.each([
  ['tapped', (app: VueWrapper) => buttonOf(app, '延期').trigger('click')],
  [
    'typed',
    async (app: VueWrapper) => app.findAllComponents(PlateField).at(-1)!.vm.$emit('confirm', '粤B12345'),
  ],
])(
  'no other plate can be typed while the %s card loads, as its form would open above the keyboard',
  async (_, choose) => {
    const server = startServer('1001', { currentCommunity: { id: '201', name: '枫林小区' } })
    const app = await openAsPage(defineComponent(() => () => h(MyCards, { kind: 'parking' })))
    await vi.waitFor(() => expect(buttonOf(app, '延期')).toBeDefined())
    server.hold('parkCard/app/get')
    await choose(app)
    await flushPromises()
    await buttonOf(app, '续费月卡').trigger('click')
    expect(app.find('.car-number').exists()).toBe(false)
  },
)
