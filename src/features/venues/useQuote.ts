import { ref, shallowRef, watch } from 'vue'
import { fetchQuote, type Quote, type Wish } from './venue'

/**
 * The server's price for what the user has chosen. It is requested again whenever the choice changes, and undefined
 * until it arrives. Late answers for an earlier choice are ignored. Once `isBooked` returns true, the price stays.
 */
export function useQuote(wish: () => Wish, isBooked = () => false) {
  const quote = shallowRef<Quote>()
  const busy = ref(false)
  let round = 0

  async function requote() {
    if (isBooked()) return
    const own = ++round
    quote.value = undefined
    busy.value = true
    const { code, data } = await fetchQuote(wish())
    if (own !== round) return
    busy.value = false
    if (code === 0) quote.value = data
  }
  watch(wish, requote)

  return { quote, busy, requote }
}
