import { ref } from 'vue'
import { $t } from '@/locale'
import { $showToast, useIsShown } from '@/navigation'
import { afterDoubleTap } from '@/platform/taps'
import { noAnswer } from '@/request'
import { isOpened, type OpenResult } from '../opening'

/** To be read at arm's length. */
const inWords = ({ code, msg }: OpenResult): OpenResult => {
  // Nobody knows whether the door has opened.
  if (code === noAnswer) return { code, msg }
  if (isOpened(code)) return { code, msg: code === 0 ? `${msg}!` : msg }
  return { code, msg: $t('open_fail', '开门失败') + (msg && `:${msg}`) }
}

/**
 * An opening under way, or what came of it, as `OpeningStatus` shows it. Elsewhere `doorName` tells which door it was, as
 * another one may be calling there.
 */
export function useOpening(doorName: () => string | undefined, result?: OpenResult) {
  const isShown = useIsShown()
  const opening = ref<OpenResult | 'busy' | undefined>(result && inWords(result))

  async function follow(underWay: Promise<OpenResult>) {
    opening.value = 'busy'
    // A second tap would open the door again, and use up a pass.
    const [result] = await Promise.all([underWay, afterDoubleTap()])
    opening.value = inWords(result)
    const name = isShown.value ? undefined : doorName()
    $showToast(name ? `${name} - ${result.msg}` : result.msg)
  }

  return { opening, follow }
}
