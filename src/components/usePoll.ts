import { onScopeDispose, ref } from 'vue'
import { useIsOpen } from '@/navigation'

interface Poll {
  /** How many times at most. */
  count?: number
  /** For how long, in ms. */
  lasts?: number
}

/**
 * Does something every `interval` ms, from one interval on, until it gives true, the count or the time is over, or
 * the page closes. `start` begins anew, `stop` ends it, and `looks` tells whether it still goes on.
 */
export function usePoll(look: () => unknown, { count = Infinity, lasts = Infinity }: Poll = {}) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let round = 0
  const isOpen = useIsOpen()
  const looks = ref(false)

  function stop() {
    round++
    clearTimeout(timer)
    looks.value = false
  }

  function start(wanted: number) {
    stop()
    // A timer set for more than 25 days would go off at once.
    const interval = Math.min(wanted, 2 ** 31 - 1)
    // What leads here may have been answered late.
    if (!isOpen.value) return
    const own = round
    const end = performance.now() + lasts
    let left = count
    const next = () => {
      looks.value = left-- > 0 && performance.now() + interval <= end
      if (!looks.value) return
      timer = setTimeout(async () => {
        const isDone = await look()
        if (own !== round) return
        if (isDone === true) looks.value = false
        else next()
      }, interval)
    }
    next()
  }

  onScopeDispose(stop)
  return { start, stop, looks }
}
