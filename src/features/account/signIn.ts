import { readStored } from '@/platform/storage'
import type { DeviceInformation } from '@/platform/system'
import { $getAppInfo, type UserRecord } from '@/records'
import { ask } from '@/request'
import { LoginAPI } from '@/request/signIn'
import { uniEnvConfigParams } from '@/settings'
import { encipherFrom } from './encipher'

/** The account comes from a phone that it has not used before: the property office gives out a second code. */
export const unfamiliarPhone = 10039

export interface Credentials {
  phone: string
  password: string
  verifyCode: string
}

/** What the server is told of the phone, whichever way the user signs in. */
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

/** Whether the account can be signed in to with it: tells what became of a new password whose answer got lost. */
export async function isPasswordOf(account: string, password: string) {
  // A server that asks for a second code may not have looked at the password yet.
  return (await signIn({ phone: account, password, verifyCode: '' }))?.code === 0
}

/** With the token by which the phone's operator vouches for its number. */
export const signInByOperator = (token: { uniToken: string; openid: string }) =>
  ask<UserRecord>('/appUser/app/uniLogin', { ...phoneFields(), ...token })
