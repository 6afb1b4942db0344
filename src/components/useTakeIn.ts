import { inject, type Ref } from 'vue'
import { $showToast, useIsOpen, type OpenPage } from '@/navigation'
import { pageKey } from '@/navigation/page'

/** Input that a field is still processing, such as a photo. */
interface Step {
  page?: OpenPage
  end: Promise<unknown>
  /** False once the user has closed the field's window or page. */
  isOpen: Readonly<Ref<boolean>>
}
const steps = new Set<Step>()

/**
 * For fields that need time to read their input, such as a photo. `useSubmit` waits until `take` has finished, and
 * sends nothing if it returns false. A field takes one input at a time, as there may be no room for another.
 */
export function useTakeIn(take: () => Promise<unknown>) {
  const page = inject(pageKey, undefined)
  const isOpen = useIsOpen()
  let step: Step | undefined
  return () => {
    if (step && steps.has(step)) return
    const taken: Step = { page, end: take().finally(() => steps.delete(taken)), isOpen }
    steps.add((step = taken))
  }
}

/** The input that the fields of the calling page are still processing. */
export function usePendingInput() {
  const page = inject(pageKey, undefined)
  const pending = () => [...steps].filter((step) => step.page === page && step.isOpen.value)

  /** Waits for the fields. Returns false if the form mustn't be sent. */
  async function finish() {
    for (let taken = pending(); taken.length; taken = pending()) {
      const ends = await Promise.allSettled(taken.map(({ end }) => end))
      // The user has closed the form before anything was sent, so don't send it.
      if (taken.some(({ isOpen }) => !isOpen.value)) {
        $showToast('照片尚未读完，未提交')
        return false
      }
      // The user has just been told that a photo failed. Sending the form without it would look like a success.
      if (ends.some((end) => end.status === 'fulfilled' && end.value === false)) return false
    }
    return true
  }

  return { isPending: () => pending().length > 0, finish }
}
