import { readStored } from '@/platform/storage'
import type { DeviceInformation } from '@/platform/system'
import { $getAppInfo, type UserRecord } from '@/records'
import { ask } from '@/request'
import { uniEnvConfigParams } from '@/settings'

/** The account comes from a phone that it has not used before: the property office gives out a second code. */
export const unfamiliarPhone = 10039

export interface Credentials {
  phone: string
  password: string
  verifyCode: string
}

export function signIn({ phone, password, verifyCode }: Credentials) {
  const { systemInfo, clientId } = $getAppInfo()
  const fields = {
    ...systemInfo,
    clientId,
    jsCode: '',
    deviceId: readStored<DeviceInformation>('deviceInfo')?.uuid,
    verifyCode,
    deviceBrand: systemInfo?.model,
    appVersion: '1.1.0',
    deviceVersion: systemInfo?.system,
    isForceLogin: true,
    wxMiniAppId: uniEnvConfigParams.wxMiniAppId,
    phone,
    password,
  }
  return ask<UserRecord>('/appUser/app/login', fields, { hasCallback: true, method: 'POST' })
}
