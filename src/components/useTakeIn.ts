import { inject, type Ref } from 'vue'
import { useIsOpen, type OpenPage } from '@/navigation'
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
export function useSteps() {
  const page = inject(pageKey, undefined)
  return () => [...steps].filter((step) => step.page === page && step.isOpen.value)
}
