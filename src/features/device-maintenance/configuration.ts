// Sends the server a copy of the configuration that a device has accepted.
import type { AccessPoint, StaticAddress } from '@/platform/makerPlugins'
import { ask } from '@/request'
import type { DeviceRecord } from './device'

export const storeAccessPoint = ({ devSn }: DeviceRecord, { apnName, username, password }: AccessPoint) =>
  ask('/devDevice/app/configApn', { devSn, apnName, username, password }, { method: 'POST' })

export const storeAddress = (
  { devSn }: DeviceRecord,
  { staticIP, subnetMask, gateway, dnsServer, dhcpEnable }: StaticAddress,
) =>
  ask(
    '/devDevice/app/updateDeviceIP',
    { devSn, getIpWay: dhcpEnable === 1, fixedIp: staticIP, subnetMask, gateway, dns: dnsServer },
    { method: 'POST' },
  )

export const storeEmergencyPassword = ({ devSn }: DeviceRecord, devAccSupperPassword: string) =>
  ask('/devDevice/app/setDevAccSupperPassword', { devSn, devAccSupperPassword }, { method: 'POST' })

export const storeOpenTime = ({ devSn }: DeviceRecord, accLockDriverDelay: number) =>
  ask(
    '/devDevice/app/updateAccLockDriverDelay',
    { devSn, accLockDriverDelay, isShowLoad: false },
    { isShowLoading: false },
  )
