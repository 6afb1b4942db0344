import { readStored } from '@/platform/storage'
import { timeZone } from '@/platform/system'
import { webAddress } from '@/platform/webFrame'
import { $getAppInfo, currentCommunity } from '@/records'
import { uniEnvConfigParams } from '@/settings'

/** The headers that tell the application server about the phone, its language and the current community. */
export function terminalHeaders(): Record<string, string> {
  const { language, systemInfo, terminalDeviceImei, terminalDeviceImsi } = $getAppInfo()
  const values = {
    language: language?.replace('-', '_') ?? 'en_US',
    deviceImei: readStored('deviceInfo')?.uuid,
    communityId: currentCommunity()?.id,
    deviceMac: '00:e0:81:e5:d0:b9',
    terminalDeviceImei,
    terminalDeviceImsi,
    ...(systemInfo && {
      terminalOsType: systemInfo.osType,
      terminalApplyType: systemInfo.terminalType,
      terminalDeviceBrand: systemInfo.terminalDeviceBrand,
      terminalDeviceModel: systemInfo.model,
      terminalDeviceVersion: systemInfo.terminalDeviceVersion,
    }),
    terminalAppVersion: uniEnvConfigParams.appVersion,
    timeZone: timeZone(),
  }
  return Object.fromEntries(Object.entries(values).map(([name, value]) => [name, headerText(value)]))
}

/** Headers can't contain characters beyond Latin-1, but a phone's name may. */
export const headerText = (value: unknown = '') => String(value ?? '').replace(/[^\x20-\xff]/g, '?')

const originOf = (address: string) => {
  const whole = webAddress(address)
  return whole && new URL(whole).origin
}

const { baseURL, h5Link, callPagesLink } = uniEnvConfigParams
/** The application server and the maker's web sites. */
export const ownServers = new Set(
  [baseURL, h5Link, callPagesLink || h5Link].flatMap((address) => originOf(address) ?? []),
)

/** Only these servers learn who the user is, and only their pages may use the camera or open inside the app. */
export const isOwnServer = (address: string) => ownServers.has(originOf(address) ?? '')
