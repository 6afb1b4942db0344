import { computed, reactive, ref, watch } from 'vue'
import { $showToast, onHide, onShow } from '@/navigation'
import { errorCodes, type PluginAnswer } from '@/platform/makerPlugins'
import { keepScreenOnWhile } from '@/platform/screen'
import { readStored, store } from '@/platform/storage'
import { wait } from '@/platform/wait'

interface Mode {
  /** Identifies the mode and its device. */
  name: string
  /** `enter` and `exit` return the device's answer, even if they fail, and tell the user the result. */
  enter: () => Promise<PluginAnswer | undefined>
  exit: () => Promise<PluginAnswer | undefined>
  /** The text to show when the mode has ended. */
  endMessage: string
  /** The text to show if the mode couldn't be ended after the user has left. It names the device. */
  failMessage: () => string
}

const key = 'swipeModes'
// The names of the modes that are on, or may still be. They are stored, because the app may quit before the device has
// received the end of a mode.
const activeModes = reactive(new Set(readStored<string[]>(key)))
watch(activeModes, () => store(key, [...activeModes]), { flush: 'sync' })

/**
 * In this mode, a device adds or deletes every card that is held to it. It ends when the user leaves the page. If the
 * device doesn't receive that, the page shows a button to end the mode when the user opens it again.
 */
export function useSwipeMode({ name, enter, exit, endMessage, failMessage }: Mode) {
  const isOn = computed(() => activeModes.has(name))
  const isShown = ref(true)
  let wasOn = false
  onShow(() => {
    isShown.value = true
    // The user may have left only for a moment, and would go on holding cards to the device.
    if (wasOn && !isOn.value) $showToast(endMessage)
    wasOn = false
  })
  // If the screen went dark, the mode would end while the user still holds cards to the device.
  keepScreenOnWhile(() => isShown.value && isOn.value)

  async function end() {
    if ((await exit())?.errorCode === 0) activeModes.delete(name)
  }
  async function begin() {
    const code = (await enter())?.errorCode
    // After a timeout, the device may have entered the mode nevertheless.
    if (code === 0 || code === errorCodes.timedOut) activeModes.add(name)
    if (!isShown.value) await endSurely()
  }
  // Tries several times, as the device may be busy with an earlier request.
  async function endSurely() {
    for (let tries = 0; isOn.value && !isShown.value && tries < 4; tries++) {
      await end()
      // Not after a success: the user may have started the mode again by then.
      if (isOn.value) await wait(3000)
    }
    if (isOn.value && !isShown.value) $showToast(failMessage())
  }
  onHide(() => {
    isShown.value = false
    wasOn = isOn.value
    void endSurely()
  })

  return { isOn, begin, end }
}
