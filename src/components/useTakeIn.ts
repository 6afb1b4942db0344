import { inject, onScopeDispose } from 'vue'
import type { OpenPage } from '@/navigation'
import { pageKey } from '@/navigation/page'

/** Something that a field is still taking in. */
interface Step {
  page?: OpenPage
  end: Promise<unknown>
  /** Whether the field is still there: the user may have closed its window or page. */
  isThere: () => boolean
}
const steps = new Set<Step>()

/** For a field: `take` takes in what the user gives, such as a photo. What its page sends waits for the end of that. */
export function useTakeIn(take: () => Promise<unknown>) {
  const page = inject(pageKey, undefined)
  let isOpen = true
  onScopeDispose(() => (isOpen = false))
  return () => {
    const step = { page, end: take().finally(() => steps.delete(step)), isThere: () => isOpen }
    steps.add(step)
  }
}

/** What the fields of the calling page are taking in. */
export function useSteps() {
  const page = inject(pageKey, undefined)
  return () => [...steps].filter((step) => step.page === page && step.isThere())
}
