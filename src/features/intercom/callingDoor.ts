import { shallowRef } from 'vue'
import { placePath } from '@/common/format'
import { fetchCommunityOf } from '@/common/places'
import { $sdkUtil } from '@/common/sdkUtil'
import { usePoll } from '@/components'
import { $t } from '@/locale'
import { $showToast, shownPage } from '@/navigation'
import { $getUserToken, currentCommunity, type DoorRole } from '@/records'
import { ask, listOf, noAnswer, notSignedIn } from '@/request'

/** The station at the other end of a call, and which of its relays opens the door. */
export interface CallingDoor {
  devSn: string
  relayIndex: string | number
  doorName?: string
}

/**
 * The user's own door behind that relay, under the name that they know it by; null where they have none there, nothing
 * where that isn't known. What a call's message says of it may be a stranger's words.
 */
export async function findOwnDoor({ devSn, relayIndex }: CallingDoor) {
  const options = { isShowLoading: false, hasCallback: true }
  const { code, data } = await listOf(ask<DoorRole[]>('/sqDoor/app/getAllDoorRole', {}, options))
  const own = data.find(
    (one) => String(one.devSn) === devSn && Number(one.relayIndex ?? 1) === Number(relayIndex),
  )
  if (!own) return code === 0 ? null : undefined
  const isHere = !own.communityId || String(own.communityId) === String(currentCommunity()?.id)
  // Whoever waits at the door doesn't wait for a name.
  const late = new Promise<undefined>((resolve) => setTimeout(resolve, 1000))
  const found = isHere ? undefined : await Promise.race([fetchCommunityOf(own.communityId), late])
  return { devSn, relayIndex: own.relayIndex ?? 1, doorName: placePath(found?.data?.name, own.doorName) }
}

/** The same, as soon as it is known: the button that opens the door comes with its name. */
export function useOwnDoor(named: CallingDoor) {
  const door = shallowRef<CallingDoor | null>()
  async function find() {
    door.value = await findOwnDoor(named)
    return door.value !== undefined
  }
  const search = usePoll(find, { lasts: 60_000 })
  void find().then((isKnown) => isKnown || search.start(2000))
  return door
}

const patience = 3000

/** Opens the door during the call, and says whether it has opened. */
export async function openCallingDoor({ devSn, relayIndex, doorName = devSn }: CallingDoor) {
  const call = shownPage()
  /** Another door may be calling by then. */
  const tell = (text: string) =>
    $showToast(shownPage() === call || !shownPage()?.isCall ? text : `${doorName} - ${text}`)
  const isSignedIn = $getUserToken() !== ''
  const { code, msg } = await ask(
    '/sqDoor/app/openDoor',
    { relayIndex, devSn, isShowLoad: false },
    { hasCallback: true, timeout: patience },
  )
  // The user is told once that the sign-in has ended, but may try again as long as the call runs.
  if (code === notSignedIn && isSignedIn) return
  if (code !== 0)
    return tell(code === noAnswer ? $t('common.timeout', '网络超时') : msg || $t('open_fail', '开门失败'))
  setTimeout(() => {
    tell($t('open_success', '开门成功'))
    void $sdkUtil.openDoorAduioPlay()
  }, 1000)
}
