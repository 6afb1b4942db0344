import { shallowRef } from 'vue'
import { askServerToOpen } from '@/common/doors'
import { placePath } from '@/common/format'
import { fetchCommunityById } from '@/common/places'
import { $sdkUtil } from '@/common/sdkUtil'
import { $t } from '@/locale'
import { $showToast, shownPage } from '@/navigation'
import { $getUserToken, currentCommunity, type Door } from '@/records'
import { listOf, load, noAnswer, notSignedIn } from '@/request'

/** The door station of a call, and the relay that opens its door. */
export interface CallingDoor {
  devSn: string
  relayIndex: string | number
  doorName?: string
}

// Finds the door among the user's own, with the name that they know. The name in a call's message can't be trusted:
// a stranger may have written it.
async function findOwnDoor(door: CallingDoor): Promise<CallingDoor | undefined> {
  const { data } = await listOf(load<Door[]>('/sqDoor/app/getAllDoorRole', {}, { hasCallback: true }))
  // A device may have several doors.
  const own = data.find(
    (one) => one.devSn === door.devSn && Number(one.relayIndex ?? 1) === Number(door.relayIndex),
  )
  if (!own) return
  const isCurrentCommunity = !own.communityId || String(own.communityId) === String(currentCommunity()?.id)
  const community = isCurrentCommunity ? undefined : await fetchCommunityById(own.communityId)
  return {
    devSn: door.devSn,
    relayIndex: own.relayIndex ?? 1,
    doorName: placePath(community?.data?.name, own.doorName),
  }
}

/** The door of a call. The user can open it at once; its name follows when the server has sent it. */
export function useCallingDoor({ devSn, relayIndex }: CallingDoor) {
  const door = shallowRef<CallingDoor>({ devSn: String(devSn), relayIndex })
  void findOwnDoor(door.value).then((own) => own && (door.value = own))
  return door
}

const openTimeout = 3000

/** Opens the door during the call, and tells the user the result. */
export async function openCallingDoor({ devSn, relayIndex, doorName = devSn }: CallingDoor) {
  const call = shownPage()
  // Name the door if the user has left the call: another one may be calling or opening by then.
  const tell = (text: string) => $showToast(shownPage() === call ? text : `${doorName} - ${text}`)
  const isSignedIn = $getUserToken() !== ''
  const options = { hasCallback: true, timeout: openTimeout }
  const { code, msg } = await askServerToOpen({ devSn, relayIndex, isShowLoad: false }, options)
  // `request` has just told the user to sign in again. If they tap again during the call, show the server's refusal.
  if (code === notSignedIn && isSignedIn) return
  if (code !== 0)
    return tell(code === noAnswer ? $t('common.timeout', '网络超时') : msg || $t('open_fail', '开门失败'))
  setTimeout(() => {
    tell($t('open_success', '开门成功'))
    void $sdkUtil.openDoorAduioPlay()
  }, 1000)
}
