import { $showLog } from './log'
import { inShell } from './shell'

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

/**
 * Makes the screen bright enough for a reader to see the code on it. What it gives puts the brightness back. The
 * screen of a browser, or of a phone that doesn't tell its brightness, stays as it is.
 */
export async function brightenScreen() {
  if (!inShell) return () => {}
  const { ScreenBrightness } = await import('@capacitor-community/screen-brightness')
  // Below 0 the phone's own setting holds, which Android doesn't tell.
  const found = await ScreenBrightness.getBrightness().catch(unavailable)
  if (!found) return () => {}
  const { brightness } = found
  const set = (wanted: number) =>
    void ScreenBrightness.setBrightness({ brightness: wanted }).catch(unavailable)
  const enough = 0.6
  if (brightness < enough) set(brightness < 0 ? 1 : enough)
  return () => set(brightness)
}
