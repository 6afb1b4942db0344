import { onScopeDispose, ref } from 'vue'
import { useIsOpen } from '@/navigation'

interface Poll {
  /** The maximum number of calls. */
  count?: number
  /** The maximum duration, in ms. */
  lasts?: number
}

/**
 * Calls `look` every `interval` ms until it returns true, a limit is reached, or the page closes. The first call comes
 * after one interval. `start` also restarts, and `looks` tells whether polling is active.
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
    // `setTimeout` fires at once if the delay is above 2³¹ − 1 ms (25 days).
    const interval = Math.min(wanted, 2 ** 31 - 1)
    // The page may have closed while the caller waited for the server.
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
