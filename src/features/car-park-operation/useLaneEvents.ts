import { ref, shallowRef, watch, type Ref } from 'vue'
import { usePoll } from '@/components'
import { onHide, onShow } from '@/navigation'
import { currentCommunity } from '@/records'
import { fetchEvents, forgetHandledBefore, sortNewestFirst, type LaneDevice, type LaneEvent } from './lanes'

const interval = 1000

/**
 * Loads the events of a lane every second while the page is shown. They don't change while `isHeld` returns true,
 * because the user is reading them.
 */
export function useLaneEvents(lane: Ref<LaneDevice>, isHeld: () => boolean) {
  /** Undefined until the first answer. */
  const events = shallowRef<LaneEvent[]>()
  /** The error message of the last request, or "". */
  const failure = ref('')
  /** False if another car may have arrived since: staff can't let a car through until the events are up to date. */
  const isCurrent = ref(false)
  let lastSent = 0
  const underWay = new Set<number>()
  /** The number of the latest request that was answered. */
  const lastAnswered = ref(0)

  async function read() {
    const { id } = lane.value
    if (!id || !currentCommunity()?.id) return void (events.value = [])
    const own = ++lastSent
    underWay.add(own)
    const { code, msg, data } = await fetchEvents(id)
    underWay.delete(own)
    if (own < lastAnswered.value || id !== lane.value.id) return
    lastAnswered.value = own
    failure.value = code === 0 ? '' : msg
    isCurrent.value = code === 0 && !isHeld()
    if (!isCurrent.value) return
    events.value = sortNewestFirst(data?.list ?? [], events.value)
    if (events.value[0]) forgetHandledBefore(events.value[0])
  }

  // Don't wait for a late answer, but never send more than two at a time: on a slow network, they delay each other.
  const poll = usePoll(() => {
    if (isHeld()) isCurrent.value = false
    else if (underWay.size < 2) void read()
  })
  onShow(() => {
    isCurrent.value = false
    underWay.clear()
    poll.start(interval)
  })
  onHide(poll.stop)
  watch(
    () => lane.value.id,
    () => {
      events.value = undefined
      failure.value = ''
      underWay.clear()
      void read()
      poll.start(interval)
    },
  )

  return { events, isCurrent, failure, lastAnswered, read }
}
