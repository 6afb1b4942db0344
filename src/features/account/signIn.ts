import { readStored } from '@/platform/storage'
import { $getAppInfo, type UserRecord } from '@/records'
import { request } from '@/request'
import { LoginAPI } from '@/request/signIn'
import { uniEnvConfigParams } from '@/settings'
import { encryptSinceAppVersion } from './encryptSinceAppVersion'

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
  const deviceId = readStored('deviceInfo')?.uuid
  return { ...systemInfo, deviceId, clientId, jsCode: '' }
}

export async function sendSignIn({ phone, password, verifyCode }: Credentials) {
  const { appEncryptedLowestVersion, wxMiniAppId } = uniEnvConfigParams
  const device = phoneFields()
  const fields = {
    ...device,
    verifyCode,
    deviceBrand: device.model,
    appVersion: '1.1.0',
    deviceVersion: device.system,
    isForceLogin: true,
    wxMiniAppId,
    phone: await encryptSinceAppVersion(appEncryptedLowestVersion, phone),
    password: await encryptSinceAppVersion(appEncryptedLowestVersion, password),
  }
  return LoginAPI.login(fields)
}

/** Whether this is the account's password. Shows if a change has worked although its answer got lost. */
export async function canSignIn(account: string, password: string) {
  // `unfamiliarPhone` is no proof: the server may ask for the second code before it checks the password.
  return (await sendSignIn({ phone: account, password, verifyCode: '' }))?.code === 0
}

/** Signs in with a token from the mobile operator, which confirms the phone number. */
export const sendOperatorSignIn = (token: { uniToken: string; openid: string }) =>
  request<UserRecord>('/appUser/app/uniLogin', { ...phoneFields(), ...token })
