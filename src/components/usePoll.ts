import { onScopeDispose, ref } from 'vue'
import { useIsOpen } from '@/navigation'

interface Limits {
  maxCalls?: number
  /** In ms. */
  maxDuration?: number
}

/**
 * Calls `check` every `interval` ms until it returns true, a limit is reached, or the page closes. The first call comes
 * after one interval. `start` also restarts, and `isActive` tells whether polling goes on.
 */
export function usePoll(check: () => unknown, { maxCalls = Infinity, maxDuration = Infinity }: Limits = {}) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let round = 0
  const isOpen = useIsOpen()
  const isActive = ref(false)

  function stop() {
    round++
    clearTimeout(timer)
    isActive.value = false
  }

  function start(wanted: number) {
    stop()
    // `setTimeout` fires at once if the delay is above 2³¹ − 1 ms (25 days).
    const interval = Math.min(wanted, 2 ** 31 - 1)
    // The page may have closed while the caller waited for the server.
    if (!isOpen.value) return
    const own = round
    const end = performance.now() + maxDuration
    let left = maxCalls
    const next = () => {
      isActive.value = left-- > 0 && performance.now() + interval <= end
      if (!isActive.value) return
      timer = setTimeout(async () => {
        const isDone = await check()
        if (own !== round) return
        if (isDone === true) isActive.value = false
        else next()
      }, interval)
    }
    next()
  }

  onScopeDispose(stop)
  return { start, stop, isActive }
}
