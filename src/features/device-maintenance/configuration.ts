// Sends the server a copy of the configuration that a device has accepted.
import type { ApnSettings, StaticAddress } from '@/platform/makerPlugins'
import { request } from '@/request'
import type { DeviceRecord } from './device'

export const storeApnSettings = ({ devSn }: DeviceRecord, { apnName, username, password }: ApnSettings) =>
  request('/devDevice/app/configApn', { devSn, apnName, username, password }, { method: 'POST' })

export const storeAddress = (
  { devSn }: DeviceRecord,
  { staticIP, subnetMask, gateway, dnsServer, dhcpEnable }: StaticAddress,
) =>
  request(
    '/devDevice/app/updateDeviceIP',
    { devSn, getIpWay: dhcpEnable === 1, fixedIp: staticIP, subnetMask, gateway, dns: dnsServer },
    { method: 'POST' },
  )

export const storeEmergencyPassword = ({ devSn }: DeviceRecord, devAccSupperPassword: string) =>
  request('/devDevice/app/setDevAccSupperPassword', { devSn, devAccSupperPassword }, { method: 'POST' })

export const storeOpenTime = ({ devSn }: DeviceRecord, accLockDriverDelay: number) =>
  request(
    '/devDevice/app/updateAccLockDriverDelay',
    { devSn, accLockDriverDelay, isShowLoad: false },
    { isShowLoading: false },
  )
