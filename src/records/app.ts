import { $showErrorLog } from '@/platform/log'
import { readStored, store } from '@/platform/storage'
import type { SystemInformation } from '@/platform/system'

/** The phone's system information with what the server wants to know of it. */
export interface TerminalInformation extends SystemInformation {
  /** 2 on iOS, else 1. */
  osType: 1 | 2
  terminalType: 1
  terminalAppVersion: string
  terminalDeviceVersion: string
  terminalDeviceBrand: string
}

/** What the app knows of this run: rebuilt at each start, completed by the launch. */
export interface AppRecord {
  systemInfo: TerminalInformation
  language?: string
  networkType?: string
  isConnected?: boolean
  bluetoothAdapterStatus?: boolean
  logoPath?: string
  ifNeedID?: boolean
  company?: string
  appName?: string
  envType?: string
  currAppName?: string
  isDebug?: boolean
  terminalDeviceImei?: string
  terminalDeviceImsi?: string
  clientId?: string
}

export function $getAppInfo(): Partial<AppRecord> {
  try {
    return readStored<AppRecord>('appInfo') ?? {}
  } catch (error) {
    $showErrorLog('获取app信息失败', String(error))
    return {}
  }
}

export function $editAppInfo<Field extends keyof AppRecord>(field: Field, value: AppRecord[Field]) {
  store('appInfo', { ...$getAppInfo(), [field]: value })
}

/** Starts this run's record; nothing of an earlier run's stays. */
export function rebuildAppInfo(phone: SystemInformation) {
  const { platform, system } = phone
  const systemInfo: TerminalInformation = {
    ...phone,
    platform: platform.toLowerCase(),
    system: system.toLowerCase(),
    osType: /ios/i.test(platform) ? 2 : 1,
    terminalType: 1,
    terminalAppVersion: phone.appVersion,
    terminalDeviceVersion: /android|ios/.test(system) ? system : `${platform} ${system}`,
    terminalDeviceBrand: phone.brand,
  }
  store('appInfo', { systemInfo })
}

export const $platformObj = {
  isAndroid: () => $getAppInfo().systemInfo?.platform.includes('android') ?? false,
  /** The app speaks simplified Chinese: most of these users have a mainland phone number. */
  isCN: () => $getAppInfo().language?.toLowerCase() === 'zh-cn',
}
