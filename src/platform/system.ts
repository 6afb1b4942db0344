import { uniEnvConfigParams } from '@/settings'
import { hex } from './bytes'
import { inShell, phoneSystem } from './shell'

/** What the phone reports about itself. */
export interface SystemInformation {
  platform: string
  /** Name and version of the operating system. */
  system: string
  osName: string
  model: string
  brand: string
  language: string
  appVersion: string
}

const names = { android: 'Android', ios: 'iOS', other: 'Web' }

export const phoneLanguage = () => navigator.language

/** Whether a language such as "zh_TW" or "zh-Hant-HK" is Chinese in traditional characters. */
export const isTraditionalChinese = (language: string) =>
  /^zh/i.test(language) && /hant|tw|hk|mo/i.test(language) && !/hans/i.test(language)

/** Must finish before the app starts, so that the rest of the app can read the result at once. */
export async function readSystem(): Promise<SystemInformation> {
  const info: SystemInformation = {
    platform: phoneSystem === 'other' ? 'web' : phoneSystem,
    system: (/Android [\d.]+|OS [\d_]+(?= like Mac)/.exec(navigator.userAgent)?.[0] ?? names[phoneSystem])
      .replace(/^OS/, 'iOS')
      .replaceAll('_', '.'),
    osName: phoneSystem,
    model: '',
    brand: phoneSystem === 'ios' ? 'apple' : '',
    language: phoneLanguage(),
    appVersion: uniEnvConfigParams.appVersion,
  }
  if (!inShell) return info
  const { Device } = await import('@capacitor/device')
  const { model, manufacturer, osVersion } = await Device.getInfo()
  return { ...info, model, brand: manufacturer, system: `${names[phoneSystem]} ${osVersion}` }
}

export interface PhoneIds {
  uuid: string
  /** Phones no longer give these two to apps; they are empty then. */
  imei: string
  imsi: string
}

/** A browser has no id of its own: it keeps the previous one, or gets a random one. */
export async function readPhoneIds(previous?: PhoneIds): Promise<PhoneIds> {
  if (!inShell)
    return previous ?? { uuid: hex(crypto.getRandomValues(new Uint8Array(16))), imei: '', imsi: '' }
  const { Device } = await import('@capacitor/device')
  return { uuid: (await Device.getId()).identifier, imei: '', imsi: '' }
}

interface Clock {
  Now: { timeZoneId(): string }
}

/**
 * The IANA name of the phone's time zone, or an empty string. `Temporal` comes first because creating the first date
 * format takes long on a slow phone.
 */
export const timeZone = () =>
  (globalThis as { Temporal?: Clock }).Temporal?.Now.timeZoneId() ??
  Intl.DateTimeFormat().resolvedOptions().timeZone ??
  ''
