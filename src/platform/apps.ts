// Other apps on the phone, and the phone's own settings.
import { watch } from 'vue'
import { $showErrorLog } from './log'
import { inShell, phoneSystem } from './shell'
import { appVisible } from './visibility'

/**
 * Opens a web address in the phone's browser, or another app by its link. Returns false if nothing could open it; a
 * browser only opens web addresses.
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
    // An iPhone refuses addresses with characters beyond ASCII.
    const url = /^https?:/i.test(address) ? new URL(address).href : address
    return (await AppLauncher.openUrl({ url })).completed
  } catch (error) {
    $showErrorLog('not opened', String(error))
    return false
  }
}

/** Whether an app is installed. Android knows apps by package name, iOS by scheme ("shop://"), a browser knows none. */
export async function hasApp({ packageName, scheme }: { packageName: string; scheme: string }) {
  if (!inShell) return false
  const { AppLauncher } = await import('@capacitor/app-launcher')
  return (await AppLauncher.canOpenUrl({ url: phoneSystem === 'android' ? packageName : scheme })).value
}

/**
 * Puts the number into the phone's dialler; the user starts the call. Other users may have typed the number, so it ends
 * before the first "*" or "#": a dialling code could divert the user's own calls.
 */
export function callPhone(number: string | number) {
  location.href = encodeURI(`tel:${String(number).split(/[*#]/, 1)[0]}`)
}

/** Opens the phone's settings for this app, such as its permissions. Returns false in a browser. */
export async function openAppSettings(): Promise<boolean> {
  if (!inShell) return false
  const { BleClient } = await import('@capacitor-community/bluetooth-le')
  await BleClient.openAppSettings()
  return true
}

/** Opens the settings where the user can switch on the phone's location service. Returns false in a browser. */
export async function openLocationSettings(): Promise<boolean> {
  if (!inShell) return false
  // The App Store doesn't allow opening the iPhone's own page for this; the app's settings lead there.
  if (phoneSystem === 'ios') return openAppSettings()
  const { BleClient } = await import('@capacitor-community/bluetooth-le')
  await BleClient.openLocationSettings()
  return true
}

/**
 * Resolves when another app hasn't answered for 20 s. Time that the user spends in the other app doesn't count; once
 * they are back, the answer has 3 s left.
 */
export const waitForOtherAppTimeout = () =>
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
