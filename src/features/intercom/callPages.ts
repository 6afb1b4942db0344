// What the pages with a call have in common.
import { defineAsyncComponent, onUnmounted } from 'vue'
import { useCallState, useClosePage, type Query } from '@/navigation'
import { keepScreenOnWhile } from '@/platform/screen'

const load = () => import('./components/CallRoom.vue')

/** Only pages with a call load it, while the phone still rings. */
export const CallRoom = defineAsyncComponent({ loader: load, suspensible: false })

/** For calls among several, which are rare. */
export const GroupRoom = defineAsyncComponent({
  loader: () => import('./components/GroupRoom.vue'),
  suspensible: false,
})

/** Keeps a live call in sight and the screen on as long, and makes the room ready. */
export function useCallPage(isLive: () => boolean) {
  useCallState(isLive)
  keepScreenOnWhile(isLive)
  void load()
  void import('@/platform/videoRoom').then(({ loadRoomService }) => loadRoomService()).catch(() => {})
}

type CallState = 'rings' | 'runs' | 'over'

interface CallPage {
  station?: string
  time: number
  state: () => CallState
  close: () => void
}
const standing = new Map<string, CallPage>()

/**
 * A call's message may come more than once, and each time opens a page. The one on which the user talks stays, else
 * the latest. It also takes the place of other calls that are over: one step back leads to where the user was. A
 * station that rings anew has ended its earlier call.
 */
export function useOnlyPage(call: string, { devSn, createTime }: Partial<Query>, state: () => CallState) {
  // A time ahead of now would silence the calls to come.
  const time = Math.min(Number(createTime), Date.now())
  const own: CallPage = { station: devSn, time, state, close: useClosePage() }
  const isSameStation = ({ station }: CallPage) => !!station && station === own.station
  const others = [...standing.values()]
  const isLate = others.some((page) => isSameStation(page) && page.time > own.time)
  // A link may name a station without a call.
  const isNone = state() === 'over' && others.some((page) => page.state() !== 'over')
  if (isLate || isNone || standing.get(call)?.state() === 'runs') return own.close()
  for (const [other, page] of standing)
    if (other === call || page.state() === 'over' || (isSameStation(page) && page.state() === 'rings'))
      page.close()
  standing.set(call, own)
  onUnmounted(() => standing.get(call) === own && standing.delete(call))
}
