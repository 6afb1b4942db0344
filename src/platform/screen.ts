import { watch } from 'vue'
import { $showLog } from './log'
import { inShell } from './shell'
import { appVisible } from './visibility'

const unavailable = (error: Error) => $showLog('screen', error.message)

/** Keeps the app upright, whichever way the phone is held. Browsers don't allow this. */
export async function lockPortrait() {
  const { ScreenOrientation } = await import('@capacitor/screen-orientation')
  await ScreenOrientation.lock({ orientation: 'portrait-primary' }).catch(unavailable)
}

let callers = 0

/** Keeps the screen on. Returns a function that ends this, unless another caller still needs the screen. */
export async function keepScreenOn() {
  const { KeepAwake } = await import('@capacitor-community/keep-awake')
  callers++
  await KeepAwake.keepAwake().catch(unavailable)
  return () => void (--callers || KeepAwake.allowSleep().catch(unavailable))
}

/** Keeps the screen on while `isNeeded()` is true and the calling component exists. */
export const keepScreenOnWhile = (isNeeded: () => boolean) =>
  watch(
    isNeeded,
    (needed, _, onCleanup) => {
      if (!needed) return
      const release = keepScreenOn()
      onCleanup(async () => (await release)())
    },
    { immediate: true },
  )

/** Bright enough for a reader to scan a code from the screen. */
const bright = 0.6

/**
 * Makes the screen bright enough for scanning while the app is visible. Returns a function that restores the
 * brightness. Does nothing in a browser, or on a phone that doesn't report its brightness.
 */
export async function brightenScreen() {
  if (!inShell) return () => {}
  const { ScreenBrightness } = await import('@capacitor-community/screen-brightness')
  const set = (brightness: number) => void ScreenBrightness.setBrightness({ brightness }).catch(unavailable)
  // Below 0 means the phone's own setting, whose value Android doesn't report.
  let before: number | undefined
  async function brighten() {
    before = (await ScreenBrightness.getBrightness().catch(unavailable))?.brightness
    if (before !== undefined && before < bright) set(before < 0 ? 1 : bright)
  }
  const restore = () => before !== undefined && set(before)
  // An iPhone keeps this brightness in other apps too, and resets it when it is locked.
  const stop = watch(appVisible, (visible) => void (visible ? brighten() : restore()))
  await brighten()
  return () => {
    stop()
    restore()
  }
}
