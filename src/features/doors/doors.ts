import { shallowRef } from 'vue'
import { $getDevList } from '@/common/homeData'
import { $showToast } from '@/navigation'
import { $getUserInfo, currentCommunity, type DoorRole } from '@/records'

/** The user's doors in the current community: the ones kept from before at once, the server's as soon as they come. */
export function useDoors() {
  /** Nothing while there are none to show yet. */
  const devList = shallowRef<DoorRole[]>()

  async function getDoorList() {
    const communityId = currentCommunity()?.id ?? ''
    const answer = $getDevList({ communityId, isShowLoading: false })
    // Asking has just thrown away what was kept for too long.
    const kept = $getUserInfo()?.[`devList-${communityId}`]
    if (kept?.length) devList.value = kept
    const { data, msg } = await answer
    devList.value = data ?? []
    if (!data) $showToast(msg)
  }

  return { devList, getDoorList }
}
