import { inject, type Ref } from 'vue'
import { useIsOpen, type OpenPage } from '@/navigation'
import { pageKey } from '@/navigation/page'

/** Something that a field is still taking in. */
interface Step {
  page?: OpenPage
  end: Promise<unknown>
  /** The user may have closed the field's window or page. */
  isOpen: Readonly<Ref<boolean>>
}
const steps = new Set<Step>()

/**
 * For a field: `take` takes in what the user gives, such as a photo. What its page sends waits for the end of that, and
 * so does the next one: there may be no room for it. Where `take` gives false, it has failed and nothing is sent.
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

/** What the fields of the calling page are taking in. */
export function useSteps() {
  const page = inject(pageKey, undefined)
  return () => [...steps].filter((step) => step.page === page && step.isOpen.value)
}
