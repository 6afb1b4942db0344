// Verification codes for phone numbers and e-mail addresses.
import { ask } from '@/request'
import { uniEnvConfigParams } from '@/settings'
import { encipherFrom } from './encipher'

/** The purpose of a code. */
export type CodeType = 'reg' | 'change' | 'changePhoneNumber' | 'cancel'

const { appGetCodeEncryptedLowestVersion } = uniEnvConfigParams

export const sendPhoneCode = async (phone: string, codeType: CodeType) =>
  ask('/sms/app/validate', { phone: await encipherFrom(appGetCodeEncryptedLowestVersion, phone), codeType })

export const sendEmailCode = async (email: string, codeType: CodeType) =>
  ask('/sms/app/getEmailVerifyCode', {
    email: await encipherFrom(appGetCodeEncryptedLowestVersion, email),
    codeType,
  })

/** "1" to register, "2" to reset the password. */
export type Mode = '1' | '2'

/** The values that the code pages pass on to the password page. */
export interface Verified {
  phone?: string
  email?: string
  verifyCode: string
  type: Mode
}

export const codeTypeOf = (mode?: string): CodeType => (mode === '1' ? 'reg' : 'change')

export const checkCode = (account: string, verifyCode: string, mode?: string) =>
  ask(
    '/sms/app/checkVerifyCode',
    { codeType: codeTypeOf(mode), phone: account, verifyCode },
    { method: 'POST' },
  )
