import { inject } from 'vue'
import type { OpenPage } from '@/navigation'
import { pageKey } from '@/navigation/page'

/** What is still being taken in, and on which page. */
const steps = new Map<Promise<unknown>, OpenPage | undefined>()

/** For a field: `take` takes in what the user gives, such as a photo. What its page sends waits for the end of that. */
export function useTakeIn(take: () => Promise<unknown>) {
  const page = inject(pageKey, undefined)
  return () => {
    const step = take().finally(() => steps.delete(step))
    steps.set(step, page)
  }
}

/** What the fields of the calling page are taking in. */
export function useSteps() {
  const page = inject(pageKey, undefined)
  return () => [...steps].flatMap(([step, its]) => (its === page ? step : []))
}
