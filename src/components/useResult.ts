import { onMounted } from 'vue'
import { $showToast, preparePage, replacePage, useIsOnTop, type PagePath } from '@/navigation'

/**
 * For an end that the user must hear of, wherever they are by then: a page tells it in place of the calling one. Where
 * they have gone, or the page can't be loaded, `text` does.
 */
export function useResult(text: string, path: PagePath, open = replacePage) {
  const isOnTop = useIsOnTop()
  // The news must not wait for its page, nor get lost with the connection.
  onMounted(() => preparePage(path))
  return async (values?: Record<string, unknown>) => {
    if (!isOnTop.value || !(await open(path, values))) $showToast(text)
  }
}
