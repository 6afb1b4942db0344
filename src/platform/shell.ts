import type { CapacitorGlobal } from '@capacitor/core'
import { uniEnvConfigParams } from '@/settings'

const capacitor = (globalThis as { Capacitor?: CapacitorGlobal }).Capacitor

/** True inside the Android or iOS app, false in a browser. */
export const inShell = capacitor?.isNativePlatform() ?? false

/** True where the app itself simulates doors, calls and Bluetooth. */
export const simulatesPhone = !inShell && uniEnvConfigParams.simulatesPhone

/** The phone's operating system, also in a browser. */
export const phoneSystem: 'android' | 'ios' | 'other' = inShell
  ? (capacitor!.getPlatform() as 'android' | 'ios')
  : /android/i.test(navigator.userAgent)
    ? 'android'
    : /iphone|ipad|ipod/i.test(navigator.userAgent)
      ? 'ios'
      : 'other'
