import { onScopeDispose, ref } from 'vue'

interface Mode {
  /** Each gives an answer when the device has done it; the user has been told of anything else. */
  enter: () => Promise<unknown>
  exit: () => Promise<unknown>
}

/**
 * A mode in which a door adds, or deletes, every card that is held to it. It ends with the page at the latest: nobody
 * could end it afterwards.
 */
export function useSwipeMode({ enter, exit }: Mode) {
  const isOn = ref(false)
  let hasGone = false

  async function end() {
    if (await exit()) isOn.value = false
  }
  async function begin() {
    if (!(await enter())) return
    isOn.value = true
    if (hasGone) await end()
  }
  onScopeDispose(() => {
    hasGone = true
    if (isOn.value) void end()
  })

  return { isOn, begin, end }
}
