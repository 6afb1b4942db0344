import { ref } from 'vue'
import { $t } from '@/locale'
import { $showToast, useIsShown } from '@/navigation'
import { waitForDoubleTapEnd } from '@/platform/taps'
import { isAnswerLost } from '@/request'
import { isOpened, type OpenResult } from '../opening'

const inWords = ({ code, msg }: OpenResult): OpenResult => {
  // Without an answer, the door may still have opened: don't call it a failure.
  if (isAnswerLost(code)) return { code, msg }
  if (isOpened(code)) return { code, msg: code === 0 ? `${msg}!` : msg }
  return { code, msg: $t('open_fail', '开门失败') + (msg && `:${msg}`) }
}

/**
 * Follows an opening for `OpeningStatus`, and shows the result in a toast. If the user has gone to another page, the
 * toast starts with `doorName`, because another door may be calling there.
 */
export function useOpeningStatus(doorName: () => string | undefined, result?: OpenResult) {
  const isShown = useIsShown()
  const opening = ref<OpenResult | 'busy' | undefined>(result && inWords(result))

  async function follow(underWay: Promise<OpenResult>) {
    opening.value = 'busy'
    // Stay busy for the length of a double tap: the second tap would open the door again and use up a pass.
    const [result] = await Promise.all([underWay, waitForDoubleTapEnd()])
    opening.value = inWords(result)
    const name = isShown.value ? undefined : doorName()
    $showToast(name ? `${name} - ${result.msg}` : result.msg)
  }

  return { opening, follow }
}
