// Verification codes for phone numbers and e-mail addresses.
import { request } from '@/request'
import { uniEnvConfigParams } from '@/settings'
import { encryptSinceAppVersion } from './encryptSinceAppVersion'

/** The purpose of a code. */
export type CodeType = 'reg' | 'change' | 'changePhoneNumber' | 'cancel'

const { appGetCodeEncryptedLowestVersion } = uniEnvConfigParams

export const sendPhoneCode = async (phone: string, codeType: CodeType) =>
  request('/sms/app/validate', {
    phone: await encryptSinceAppVersion(appGetCodeEncryptedLowestVersion, phone),
    codeType,
  })

export const sendEmailCode = async (email: string, codeType: CodeType) =>
  request('/sms/app/getEmailVerifyCode', {
    email: await encryptSinceAppVersion(appGetCodeEncryptedLowestVersion, email),
    codeType,
  })

/** "1" to register, "2" to reset the password. */
export type Mode = '1' | '2'

/** The values that the code pages pass on to the password page. */
export interface VerifiedAccount {
  phone?: string
  email?: string
  verifyCode: string
  type: Mode
}

export const codeTypeOf = (mode?: string): CodeType => (mode === '1' ? 'reg' : 'change')

export const checkCode = (account: string, verifyCode: string, mode?: string) =>
  request(
    '/sms/app/checkVerifyCode',
    { codeType: codeTypeOf(mode), phone: account, verifyCode },
    { method: 'POST' },
  )
