// Whether advertising shows, and in which slots.
import { $getHomeInfo, $getUserInfo } from '@/records'
import { uniEnvConfigParams } from '@/settings'

/** Whether there is advertising, given whether the community has switched it off. */
export const $checkIfHasAd = (isSwitchedOff: boolean) => uniEnvConfigParams.ifWithAds && !isSwitchedOff

/**
 * The id of the slot for a type such as "uni", out of a text of "type:id" pairs in the platform's settings.
 * Empty when the text names none, false when there is no text or the user sees no advertising.
 */
export function $getMiniAd(type: string, key = 'adpidMiniBanner'): string | false {
  const text = $getHomeInfo()?.platformConfig?.[key]
  if ($getUserInfo()?.isShieldAppAd || !text) return false
  const pairs = String(text).split(';')
  const slots: Record<string, string> = Object.fromEntries(pairs.map((pair) => pair.split(':')))
  return slots[type] ?? ''
}
