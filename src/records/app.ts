import { $showErrorLog } from '@/platform/log'
import { readStored, store } from '@/platform/storage'
import type { SystemInformation } from '@/platform/system'

/** The phone's system information, with the fields that the server expects. */
export interface TerminalInformation extends SystemInformation {
  /** 2 on iOS, otherwise 1. */
  osType: 1 | 2
  terminalType: 1
  terminalAppVersion: string
  terminalDeviceVersion: string
  terminalDeviceBrand: string
}

/** Data about the current run of the app: created at each start, completed during the launch. */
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
    return readStored('appInfo') ?? {}
  } catch (error) {
    $showErrorLog('获取app信息失败', String(error))
    return {}
  }
}

export function $editAppInfo<Field extends keyof AppRecord>(field: Field, value: AppRecord[Field]) {
  store('appInfo', { ...$getAppInfo(), [field]: value })
}

/** Creates the record for this run. Nothing from an earlier run stays. */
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
  /** True for Chinese, in simplified or traditional characters. */
  isCN: () => $getAppInfo().language?.toLowerCase() === 'zh-cn',
}
