import { nextTick, ref } from 'vue'
import { rememberFocus } from '@/platform/keyboard'
import { usePendingInput } from './useAsyncInput'

/**
 * Runs what the user has started, such as a scan or a payment, and ignores further taps until it has ended. Photos that
 * the page is still reading come first. `busy` is for the page's buttons and fields. `run` hands its arguments on.
 */
export function useBusy<Args extends unknown[]>(work: (...args: Args) => unknown) {
  const busy = ref(false)
  let isRunning = false
  const input = usePendingInput()

  async function run(...args: Args) {
    if (isRunning) return
    isRunning = true
    const returnFocus = rememberFocus()
    try {
      if (input.isPending() && !(await input.finish())) return
      // Not earlier: `busy` locks the form, and the user may still have to crop a photo in it.
      busy.value = true
      await work(...args)
    } finally {
      busy.value = isRunning = false
      // Disabling the button has taken the focus from it.
      void nextTick(returnFocus)
    }
  }

  return { busy, run }
}
