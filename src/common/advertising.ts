// Whether advertising shows, and in which slots.
import { $getHomeInfo, $getUserInfo } from '@/records'
import { uniEnvConfigParams } from '@/settings'

/** Whether advertising shows: the deployment has it, and the community hasn't switched it off. */
export const $checkIfHasAd = (isSwitchedOff: boolean) => uniEnvConfigParams.ifWithAds && !isSwitchedOff

/**
 * Finds the slot id for a type such as "uni" in a platform setting, a text of "type:id" pairs. Returns an empty text if
 * the type is missing, and false if the setting is missing or the user sees no advertising.
 */
export function $getMiniAd(type: string, key = 'adpidMiniBanner'): string | false {
  const text = $getHomeInfo()?.platformConfig?.[key]
  if ($getUserInfo()?.isShieldAppAd || !text) return false
  const pairs = String(text).split(';')
  const slots: Record<string, string> = Object.fromEntries(pairs.map((pair) => pair.split(':')))
  return slots[type] ?? ''
}
