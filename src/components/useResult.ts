import { onMounted } from 'vue'
import { $showToast, preparePage, replacePage, useIsOnTop, type PagePath } from '@/navigation'

/**
 * Reports a result that the user must not miss. The result page replaces the calling page; if the user has left that,
 * or the result page can't be loaded, a toast shows `text`.
 */
export function useResult(text: string, path: PagePath, open = replacePage) {
  const isOnTop = useIsOnTop()
  // Load the result page early, so that it opens at once, even if the connection is lost by then.
  onMounted(() => preparePage(path))
  return async (values?: Record<string, unknown>) => {
    if (!isOnTop.value || !(await open(path, values))) $showToast(text)
  }
}
