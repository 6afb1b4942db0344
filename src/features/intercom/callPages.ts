// Shared by all pages with a call.
import { defineAsyncComponent, onUnmounted } from 'vue'
import { useCallState, useClosePage, type Query } from '@/navigation'
import { keepScreenOnWhile } from '@/platform/screen'

const load = () => import('./components/CallRoom.vue')

/** Loaded on demand by pages with a call, while the phone still rings. */
export const CallRoom = defineAsyncComponent({ loader: load, suspensible: false })

/** For group calls. These are rare, so it is loaded when one is answered. */
export const GroupRoom = defineAsyncComponent({
  loader: () => import('./components/GroupRoom.vue'),
  suspensible: false,
})

/** Keeps the page on top and the screen on during a call, and preloads what the call needs. */
export function useCallPage(isLive: () => boolean) {
  useCallState(isLive)
  keepScreenOnWhile(isLive)
  void load()
  void import('@/platform/videoRoom').then(({ loadRoomService }) => loadRoomService()).catch(() => {})
}

type CallState = 'ringing' | 'running' | 'over'

interface CallPage {
  station?: string
  time: number
  state: () => CallState
  close: () => void
}
const callPages = new Map<string, CallPage>()

/**
 * Keeps one page per call, although its message may arrive several times and open a page each time. The page on which
 * the user is talking stays, otherwise the latest. Also closes the pages of ended calls, so that one step back leads
 * to where the user was. A call that is still ringing counts as ended when its station rings again.
 */
export function useOnePagePerCall(
  call: string,
  { devSn, createTime }: Partial<Query>,
  state: () => CallState,
) {
  // With a time in the future, this page would close those of the station's next calls.
  const time = Math.min(Number(createTime), Date.now())
  const own: CallPage = { station: devSn, time, state, close: useClosePage() }
  const isSameStation = ({ station }: CallPage) => !!station && station === own.station
  const others = [...callPages.values()]
  const isLate = others.some((page) => isSameStation(page) && page.time > own.time)
  // A page without a live call, which any link can open, must not replace one with a live call.
  const isWithoutCall = state() === 'over' && others.some((page) => page.state() !== 'over')
  if (isLate || isWithoutCall || callPages.get(call)?.state() === 'running') return own.close()
  for (const [other, page] of callPages)
    if (other === call || page.state() === 'over' || (isSameStation(page) && page.state() === 'ringing'))
      page.close()
  callPages.set(call, own)
  onUnmounted(() => callPages.get(call) === own && callPages.delete(call))
}
