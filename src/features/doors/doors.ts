import { reactive } from 'vue'
import { $getDevList, $getHomePageData } from '@/common/homeData'
import type { PagedRows } from '@/components'
import { $showToast, onPullDownRefresh, onShow } from '@/navigation'
import { $getHomeInfo, $getUserInfo, currentCommunity, type DoorRole, type HomeRecord } from '@/records'
import type { Answer } from '@/request'

/** What the current community has switched on: as kept, or from the server where that hasn't come yet. */
export async function fetchHome(): Promise<Answer<HomeRecord>> {
  const kept = $getHomeInfo()
  const communityId = currentCommunity()?.id
  if (kept && String(kept.currentCommunity?.id) === String(communityId))
    return { code: 0, msg: '', data: kept }
  return $getHomePageData(communityId).then(
    (data) => ({ code: 0, msg: '', data }),
    (refusal: Answer<HomeRecord>) => refusal,
  )
}

/** The user's doors in a community: the ones kept from before at once, the server's as soon as they come. */
export function useDoors(communityId: string | number = ''): PagedRows<DoorRole> {
  const doors = reactive<PagedRows<DoorRole>>({
    rows: [],
    total: 0,
    state: 'failed',
    more: async () => void (doors.state === 'failed' && (await read())),
    restart: read,
    refresh: read,
  })

  async function read() {
    doors.state = 'loading'
    const began = Date.now()
    const answer = $getDevList({ communityId, isShowLoading: false })
    // Asking has just thrown away what was kept for too long.
    doors.rows = $getUserInfo()?.[`devList-${communityId}`] ?? doors.rows
    const { data, msg } = await answer
    // An empty list that was kept may have been emptied for its age: only the server's means that there are no doors.
    const keptAt = $getUserInfo()?.[`devListTime-${communityId}`] ?? 0
    const isKnown = data && (data.length > 0 || keptAt >= began)
    if (isKnown) doors.rows = data
    // The server's own words show already.
    else if (msg) $showToast(msg)
    doors.state = isKnown || doors.rows.length ? 'end' : 'failed'
  }
  void read()
  // Who has moved out meanwhile, or found the phone, opens none of them over Bluetooth.
  onShow((returns) => returns && read())
  onPullDownRefresh(read)

  return doors as PagedRows<DoorRole>
}

/** A door without a network connection is never online, and opens all the same. */
export const isOffline = ({ isSupportNetwork, connectionStatus }: DoorRole) =>
  isSupportNetwork === 1 && connectionStatus !== 1
