import { expect, test, vi } from 'vitest'
import { useQuote } from './useQuote'
import type { Quote, Wish } from './venue'

const answers = vi.hoisted(() => [] as ((answer: { code: number; data?: Quote }) => void)[])
vi.mock('./venue', () => ({ fetchQuote: () => new Promise((resolve) => answers.push(resolve)) }))

test('the price on the screen is that of the last choice, or none', async () => {
  const { quote, busy, requote } = useQuote(() => ({}) as Wish)
  const asked = [requote(), requote()]
  answers[1]!({ code: 0, data: { payFee: '20.00' } })
  answers[0]!({ code: 0, data: { payFee: '10.00' } })
  expect(await Promise.all(asked)).toEqual([false, true])
  expect([quote.value, busy.value]).toEqual([{ payFee: '20.00' }, false])

  const refused = requote()
  answers[2]!({ code: 1 })
  expect([await refused, quote.value, busy.value]).toEqual([false, undefined, false])
})
