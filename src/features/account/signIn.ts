import { readStored } from '@/platform/storage'
import type { DeviceInformation } from '@/platform/system'
import { $getAppInfo, type UserRecord } from '@/records'
import { ask } from '@/request'
import { LoginAPI } from '@/request/signIn'
import { uniEnvConfigParams } from '@/settings'
import { encipherFrom } from './encipher'

/** The server's code if the phone is new to the account. The user must get a second code from the property office. */
export const unfamiliarPhone = 10039

export interface Credentials {
  phone: string
  password: string
  verifyCode: string
}

// Data about the phone that every sign-in sends.
function phoneFields() {
  const { systemInfo, clientId } = $getAppInfo()
  const deviceId = readStored<DeviceInformation>('deviceInfo')?.uuid
  return { ...systemInfo, deviceId, clientId, jsCode: '' }
}

export async function signIn({ phone, password, verifyCode }: Credentials) {
  const { appEncryptedLowestVersion, wxMiniAppId } = uniEnvConfigParams
  const known = phoneFields()
  const fields = {
    ...known,
    verifyCode,
    deviceBrand: known.model,
    appVersion: '1.1.0',
    deviceVersion: known.system,
    isForceLogin: true,
    wxMiniAppId,
    phone: await encipherFrom(appEncryptedLowestVersion, phone),
    password: await encipherFrom(appEncryptedLowestVersion, password),
  }
  return LoginAPI.login(fields)
}

/** Whether this is the account's password. Shows if a change has worked although its answer got lost. */
export async function isPasswordOf(account: string, password: string) {
  // `unfamiliarPhone` is no proof: the server may ask for the second code before it checks the password.
  return (await signIn({ phone: account, password, verifyCode: '' }))?.code === 0
}

/** Signs in with a token from the mobile operator, which confirms the phone number. */
export const signInByOperator = (token: { uniToken: string; openid: string }) =>
  ask<UserRecord>('/appUser/app/uniLogin', { ...phoneFields(), ...token })
