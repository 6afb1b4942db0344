import { watch } from 'vue'
import { $showLog } from './log'
import { inShell } from './shell'
import { appVisible } from './visibility'

const unavailable = (error: Error) => $showLog('screen', error.message)

/** Upright, whichever way the phone is held. A browser keeps turning with the phone. */
export async function lockPortrait() {
  const { ScreenOrientation } = await import('@capacitor/screen-orientation')
  await ScreenOrientation.lock({ orientation: 'portrait-primary' }).catch(unavailable)
}

let needs = 0

/** Keeps the screen on, until the function that it gives is called and nobody else needs it either. */
export async function keepScreenOn() {
  const { KeepAwake } = await import('@capacitor-community/keep-awake')
  needs++
  await KeepAwake.keepAwake().catch(unavailable)
  return () => void (--needs || KeepAwake.allowSleep().catch(unavailable))
}

/** As long as the calling component needs it. */
export const keepScreenOnWhile = (isNeeded: () => boolean) =>
  watch(
    isNeeded,
    (needs, _, onEnd) => {
      if (!needs) return
      const released = keepScreenOn()
      onEnd(async () => (await released)())
    },
    { immediate: true },
  )

/** Enough for a reader to see a code on the screen. */
const bright = 0.6

/**
 * Makes the screen bright enough for such a code while the app shows, until the function that it gives is called. The
 * screen of a browser, or of a phone that doesn't tell its brightness, stays as it is.
 */
export async function brightenScreen() {
  if (!inShell) return () => {}
  const { ScreenBrightness } = await import('@capacitor-community/screen-brightness')
  const set = (brightness: number) => void ScreenBrightness.setBrightness({ brightness }).catch(unavailable)
  // Below 0 the phone's own setting holds, which Android doesn't tell.
  let before: number | undefined
  async function brighten() {
    before = (await ScreenBrightness.getBrightness().catch(unavailable))?.brightness
    if (before !== undefined && before < bright) set(before < 0 ? 1 : bright)
  }
  const restore = () => before !== undefined && set(before)
  // An iPhone keeps it for other apps too, and forgets it as soon as it is locked.
  const stop = watch(appVisible, (visible) => void (visible ? brighten() : restore()))
  await brighten()
  return () => {
    stop()
    restore()
  }
}
