import { computed, reactive, ref, watch } from 'vue'
import { $showToast, onHide, onShow } from '@/navigation'
import type { PluginAnswer } from '@/platform/makerPlugins'
import { keepScreenOnWhile } from '@/platform/screen'
import { readStored, store } from '@/platform/storage'

interface Mode {
  /** Tells this mode of this device from all others. */
  name: string
  /** Each gives the device's answer, also a failure; the user has been told. */
  enter: () => Promise<PluginAnswer | undefined>
  exit: () => Promise<PluginAnswer | undefined>
  /** Says that the mode is over. */
  over: string
}

const key = 'swipeModes'
/**
 * The modes that devices are in, or may be, with the page that last had to do with each: it, or the whole app, may have
 * gone while the device didn't hear that the mode ends.
 */
const lasting = reactive(new Map<string, symbol | undefined>())
for (const name of readStored<string[]>(key) ?? []) lasting.set(name, undefined)
watch(lasting, () => store(key, [...lasting.keys()]), { flush: 'sync' })

const timedOut = 48

/**
 * A mode in which a door adds, or deletes, every card that is held to it. It ends once the page no longer shows; where
 * the device doesn't hear that, the next page offers to end it.
 */
export function useSwipeMode({ name, enter, exit, over }: Mode) {
  const isOn = computed(() => lasting.has(name))
  let own = Symbol(name)
  const isShown = ref(true)
  let wasOn = false
  onShow(() => {
    isShown.value = true
    // Whoever has only looked at a message would go on holding cards to the door.
    if (wasOn && !isOn.value) $showToast(over)
    wasOn = false
  })
  // A dark screen would end it while cards are still held to the door.
  keepScreenOnWhile(() => isShown.value && lasting.get(name) === own)

  async function end() {
    if ((await exit())?.errorCode === 0) lasting.delete(name)
  }
  async function begin() {
    own = Symbol(name)
    const code = (await enter())?.errorCode
    // Whoever hears nothing doesn't know: the device may have heard.
    if (code === 0 || code === timedOut) lasting.set(name, own)
    if (!isShown.value) await endSurely()
  }
  /** What else the device was asked for may still keep it busy. */
  async function endSurely() {
    const ending = own
    for (let tries = 0; lasting.get(name) === ending && tries < 4; tries++) {
      await end()
      await new Promise((resolve) => setTimeout(resolve, 3000))
    }
  }
  onHide(() => {
    isShown.value = false
    wasOn = isOn.value
    if (wasOn) lasting.set(name, own)
    void endSurely()
  })

  return { isOn, begin, end }
}
