import { onUnmounted } from 'vue'

interface Poll {
  /** How many times at most. */
  count?: number
  /** For how long, in ms. */
  lasts?: number
}

/**
 * Does something every `interval` ms, from one interval on, until it gives true, the count or the time is over, or
 * the page closes. `start` begins anew, `stop` ends it.
 */
export function usePoll(look: () => unknown, { count = Infinity, lasts = Infinity }: Poll = {}) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let round = 0
  let isClosed = false

  function stop() {
    round++
    clearTimeout(timer)
  }

  function start(interval: number) {
    stop()
    // What leads here may have been answered late.
    if (isClosed) return
    const own = round
    const end = performance.now() + lasts
    let left = count
    const next = () => {
      if (left-- <= 0 || performance.now() + interval > end) return
      timer = setTimeout(async () => {
        const isDone = await look()
        if (own === round && isDone !== true) next()
      }, interval)
    }
    next()
  }

  onUnmounted(() => {
    isClosed = true
    stop()
  })
  return { start, stop }
}
