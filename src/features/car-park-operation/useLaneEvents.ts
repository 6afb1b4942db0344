import { ref, shallowRef, watch, type Ref } from 'vue'
import { usePoll } from '@/components'
import { onHide, onShow } from '@/navigation'
import { currentCommunity } from '@/records'
import { fetchEvents, newestFirst, type LaneDevice, type LaneEvent } from './lanes'

const interval = 1000

/**
 * What the chosen lane reports, read anew every second while the page shows. As long as `isHeld`, the user looks at
 * what is there: it changes with the next reading after that.
 */
export function useLaneEvents(lane: Ref<LaneDevice>, isHeld: () => boolean) {
  /** Nothing while it isn't known. */
  const events = shallowRef<LaneEvent[]>()
  /** Why the last reading told nothing. */
  const failure = ref('')
  /** False where another car may have come since: nobody can let one through by what shows. */
  const isCurrent = ref(false)
  let asked = 0
  const underWay = new Set<number>()
  /** The last one whose answer is here. */
  const reading = ref(0)

  async function read() {
    const { id } = lane.value
    if (!id || !currentCommunity()?.id) return void (events.value = [])
    const own = ++asked
    underWay.add(own)
    const { code, msg, data } = await fetchEvents(id)
    underWay.delete(own)
    if (own < reading.value || id !== lane.value.id) return
    reading.value = own
    failure.value = code === 0 ? '' : msg
    isCurrent.value = code === 0 && !isHeld()
    if (isCurrent.value) events.value = newestFirst(data?.list ?? [], events.value)
  }

  // An answer that is late holds up none of the next. Over a slow network more of them would hold up each other.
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

  return { events, isCurrent, failure, reading, read }
}
