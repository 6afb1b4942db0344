import { onMounted, toValue, type MaybeRefOrGetter } from 'vue'
import { $showToast, preparePage, replacePage, useIsHere, type PagePath } from '@/navigation'

/**
 * Reports a result that the user must not miss. The result page replaces the calling page; if the user has left that,
 * or the result page can't be loaded, a toast shows `fallbackText`.
 */
export function useResult(fallbackText: MaybeRefOrGetter<string>, path: PagePath, open = replacePage) {
  const isHere = useIsHere()
  // Load the result page early, so that it opens at once, even if the connection is lost by then.
  onMounted(() => preparePage(path))
  return async (values?: Record<string, unknown>) => {
    if (!isHere.value || !(await open(path, values))) $showToast(toValue(fallbackText))
  }
}
