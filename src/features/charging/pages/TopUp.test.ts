import { expect, test, vi } from 'vitest'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import TopUp from './TopUp.vue'

test.each([
  ['100.5', '100.5'],
  ['1,000', '1000'],
])('typed "%s" adds %s yuan to the wallet', async (typed, amount) => {
  startServer('1001')
  const page = await openAsPage(TopUp)
  await vi.waitFor(() => expect(page.find('[inputmode=decimal]').exists()).toBe(true))
  const field = page.get<HTMLInputElement>('[inputmode=decimal]')
  for (const key of typed) await field.setValue(field.element.value + key)
  expect(page.text()).toContain(`支付金额： ${amount}元`)
})
