import { ref, shallowRef, watch } from 'vue'
import { fetchQuote, type Quote, type Wish } from './venue'

/**
 * The server's price of what the user has chosen. Another choice has none until the server has named it: a late answer
 * to an earlier one is dropped. What `isBooked` has its price.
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
