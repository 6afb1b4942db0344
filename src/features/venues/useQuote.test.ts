import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { useQuote } from './useQuote'
import type { Quote, Wish } from './venue'

const answers = vi.hoisted(() => [] as ((answer: { code: number; data?: Quote }) => void)[])
vi.mock('./venue', () => ({ fetchQuote: () => new Promise((resolve) => answers.push(resolve)) }))

test('the page shows the price of the latest choice, and none until it has loaded', async () => {
  const siteId = ref('1')
  const { quote, busy } = useQuote(() => ({ siteId: siteId.value }) as Wish)
  for (const other of ['2', '3']) {
    siteId.value = other
    await flushPromises()
  }
  answers[1]!({ code: 0, data: { payFee: '20.00' } })
  answers[0]!({ code: 0, data: { payFee: '10.00' } })
  await flushPromises()
  expect([quote.value, busy.value]).toEqual([{ payFee: '20.00' }, false])

  siteId.value = '4'
  await flushPromises()
  expect([quote.value, busy.value]).toEqual([undefined, true])
  answers[2]!({ code: 1 })
  await flushPromises()
  expect([quote.value, busy.value]).toEqual([undefined, false])
})
