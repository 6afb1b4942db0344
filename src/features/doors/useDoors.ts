import { reactive } from 'vue'
import { $getDevList } from '@/common/doors'
import type { List } from '@/components'
import { $showToast, onPullDownRefresh, onShow } from '@/navigation'
import { $getUserInfo, type Door } from '@/records'

/** The user's doors in a community: first the stored list, then the server's. */
export function useDoors(communityId: string | number = ''): List<Door> {
  const doors = reactive<List<Door>>({
    rows: [],
    total: 0,
    state: 'failed',
    loadMore: async () => void (doors.state === 'failed' && (await read())),
    restart: read,
    reload: read,
  })

  async function read() {
    doors.state = 'loading'
    const began = Date.now()
    const answer = $getDevList({ communityId, isShowLoading: false })
    // Read the stored list only now: `$getDevList` has just emptied it if it was too old.
    doors.rows = $getUserInfo()?.[`devList-${communityId}`] ?? doors.rows
    const { data, msg } = await answer
    // An empty list means "no doors" only if the server has just sent it. A stored one may have been too old.
    const keptAt = $getUserInfo()?.[`devListTime-${communityId}`] ?? 0
    const isKnown = data && (data.length > 0 || keptAt >= began)
    if (isKnown) doors.rows = data
    // Only a lost connection comes with a `msg`: refusals have already been shown.
    else if (msg) $showToast(msg)
    doors.state = isKnown || doors.rows.length ? 'end' : 'failed'
  }
  void read()
  // Bluetooth opens any door on this list without asking the server, and the user may have moved out.
  onShow((returns) => returns && read())
  onPullDownRefresh(read)

  return doors as List<Door>
}
