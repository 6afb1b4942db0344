import { ref } from 'vue'
import { $showToast, useClosePage } from '@/navigation'
import type { Answer } from '@/request'

interface Submission<Data> {
  /** In their order: what must hold, and what the user is told when it doesn't. Nothing is sent then. */
  checks?: () => [holds: unknown, message: string][]
  /** Sends the form. Giving nothing means that the user changed their mind. */
  send: () => Promise<Answer<Data> | undefined>
  /** What follows once the server has taken it. */
  success?: (data: Data) => unknown
  /** Shown after that; when the user has read it, the page closes. */
  leaveWith?: string
}

const readingTime = 1500

/**
 * The way of a form: `@click="submit"` and `:loading="busy"` on its button. It is sent once, however often the
 * user taps.
 */
export function useSubmit<Data = unknown>({ checks, send, success, leaveWith }: Submission<Data>) {
  const busy = ref(false)
  const closePage = useClosePage()

  async function submit() {
    if (busy.value) return
    const failed = checks?.().find(([holds]) => !holds)
    if (failed) return $showToast(failed[1])
    busy.value = true
    try {
      const answer = await send()
      if (answer?.code !== 0) return
      await success?.(answer.data)
      if (leaveWith === undefined) return
      $showToast(leaveWith)
      await new Promise((resolve) => setTimeout(resolve, readingTime))
      closePage()
    } finally {
      busy.value = false
    }
  }

  return { busy, submit }
}
