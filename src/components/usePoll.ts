import { onScopeDispose, ref } from 'vue'
import { useIsAlive } from '@/navigation'

/**
 * Calls `check` every `interval` ms until it returns true, `maxDuration` ms are over, or the page closes. The first call
 * comes after one interval. `start` also restarts, and `isActive` tells whether polling goes on.
 */
export function usePoll(check: () => unknown, { maxDuration = Infinity } = {}) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let round = 0
  const isAlive = useIsAlive()
  const isActive = ref(false)

  function stop() {
    round++
    clearTimeout(timer)
    isActive.value = false
  }

  function start(interval: number) {
    stop()
    // `setTimeout` fires at once if the delay is above 2³¹ − 1 ms (25 days).
    const delay = Math.min(interval, 2 ** 31 - 1)
    // The page may have closed while the caller waited for the server.
    if (!isAlive.value) return
    const own = round
    const end = performance.now() + maxDuration
    const next = () => {
      isActive.value = performance.now() + delay <= end
      if (!isActive.value) return
      timer = setTimeout(async () => {
        const isDone = await check()
        if (own !== round) return
        if (isDone === true) isActive.value = false
        else next()
      }, delay)
    }
    next()
  }

  onScopeDispose(stop)
  return { start, stop, isActive }
}
