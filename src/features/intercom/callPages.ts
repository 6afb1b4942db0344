// What the pages with a call have in common.
import { defineAsyncComponent, onUnmounted } from 'vue'
import { keepScreenOn } from '@/platform/screen'

const load = () => import('./components/CallRoom.vue')

/** Only pages with a call load it, while the phone still rings. */
export const CallRoom = defineAsyncComponent({ loader: load, suspensible: false })

/** For calls among several, which are rare. */
export const GroupRoom = defineAsyncComponent({
  loader: () => import('./components/GroupRoom.vue'),
  suspensible: false,
})

/** Keeps the screen on as long as the page is open, and makes the room ready. */
export function useCallPage() {
  const released = keepScreenOn()
  onUnmounted(async () => (await released)())
  void load()
  void import('@/platform/videoRoom').then(({ loadRoomService }) => loadRoomService()).catch(() => {})
}
