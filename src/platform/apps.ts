// Other apps on the phone, and the phone's own settings.
import { watch } from 'vue'
import { $showErrorLog } from './log'
import { inShell, phoneSystem } from './shell'
import { appVisible } from './visibility'

/**
 * Opens a web address in the phone's browser, or another app by its link. False when nothing could open it: a
 * browser opens web addresses only.
 */
export async function openOutside(address: string): Promise<boolean> {
  if (!inShell) {
    if (!/^https?:/i.test(address)) return false
    const opened = window.open(address, '_blank')
    if (opened) opened.opener = null
    return !!opened
  }
  const { AppLauncher } = await import('@capacitor/app-launcher')
  try {
    // An iPhone refuses an address with letters beyond ASCII.
    const url = /^https?:/i.test(address) ? new URL(address).href : address
    return (await AppLauncher.openUrl({ url })).completed
  } catch (error) {
    $showErrorLog('not opened', String(error))
    return false
  }
}

/** Android knows apps by their package, iOS by their scheme ("shop://"). A browser knows of none. */
export async function hasApp({ packageName, scheme }: { packageName: string; scheme: string }) {
  if (!inShell) return false
  const { AppLauncher } = await import('@capacitor/app-launcher')
  return (await AppLauncher.canOpenUrl({ url: phoneSystem === 'android' ? packageName : scheme })).value
}

/**
 * Puts the number into the phone's dialler; the user starts the call. Others have typed it: a code behind these signs
 * could send the user's own calls elsewhere.
 */
export function callPhone(number: string | number) {
  location.href = encodeURI(`tel:${String(number).split(/[*#]/, 1)[0]}`)
}

/** The phone's settings of this app, its permissions among them. False in a browser. */
export async function openAppSettings(): Promise<boolean> {
  if (!inShell) return false
  const { BleClient } = await import('@capacitor-community/bluetooth-le')
  await BleClient.openAppSettings()
  return true
}

/** Where the phone's location service is switched on. False in a browser. */
export async function openLocationSettings(): Promise<boolean> {
  if (!inShell) return false
  // An iPhone's page for it has no address that the App Store allows; the app's own settings lead there.
  if (phoneSystem === 'ios') return openAppSettings()
  const { BleClient } = await import('@capacitor-community/bluetooth-le')
  await BleClient.openLocationSettings()
  return true
}

/**
 * Ends when another app has told nothing for 20 s. Whoever is over there takes the time that they need; what it has to
 * tell comes back with them, or within 3 s.
 */
export const silence = () =>
  new Promise<undefined>((resolve) => {
    let left = 20
    const stop = watch(appVisible, () => (left = 3), { flush: 'sync' })
    const timer = setInterval(() => {
      if (!appVisible.value || --left) return
      clearInterval(timer)
      stop()
      resolve(undefined)
    }, 1000)
  })
