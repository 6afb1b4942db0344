import type { CapacitorGlobal } from '@capacitor/core'
import { uniEnvConfigParams } from '@/settings'

const capacitor = (globalThis as { Capacitor?: CapacitorGlobal }).Capacitor

/** True inside the Android or iOS app, false in a browser. */
export const inShell = capacitor?.isNativePlatform() ?? false

/** True where doors, calls and Bluetooth are played by the app itself. */
export const simulatesPhone = !inShell && uniEnvConfigParams.simulatesPhone

/** The phone's system, in a browser too. */
export const phoneSystem: 'android' | 'ios' | 'other' = inShell
  ? (capacitor!.getPlatform() as 'android' | 'ios')
  : /android/i.test(navigator.userAgent)
    ? 'android'
    : /iphone|ipad|ipod/i.test(navigator.userAgent)
      ? 'ios'
      : 'other'
