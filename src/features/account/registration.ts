import { $getAppInfo } from '@/records'
import { ask, surely } from '@/request'
import { isPasswordOf } from './signIn'
import type { Verified } from './verification'

// A GET request would have the password in its URL, and servers write URLs into their logs.
const post = { method: 'POST' }

export function register(verified: Verified, passwords: { password: string; password2: string }) {
  const { systemInfo } = $getAppInfo()
  const fields = {
    appVersion: '1.1.0',
    platform: systemInfo?.platform,
    brand: systemInfo?.brand,
    model: systemInfo?.model,
    system: systemInfo?.system,
    ...verified,
    ...passwords,
  }
  const path = verified.email ? '/appUser/app/emailRegister' : '/appUser/app/register'
  // The verification code only works once, so the user couldn't simply try again.
  return surely(ask(path, fields, post), () => isRegistered(verified, passwords.password))
}

/** The server's code if an e-mail address is already registered. */
export const taken = 10000

// Whether the account exists now.
async function isRegistered({ phone = '', email }: Verified, password: string) {
  if (email) return (await ask('/appUser/app/verifyEmail', { email }, { hasCallback: true })).code === taken
  // Try the password, because no request tells reliably if a phone number is registered. The server may also refuse
  // because of too many requests.
  return isPasswordOf(phone, password)
}

export function resetPassword({ phone = '', email, verifyCode }: Verified, password: string) {
  const answer = email
    ? ask('/appUser/app/emailForgetPassword', { email, verifyCode, password }, post)
    : ask('/appUser/app/appForgetPassword', { phone, verifyCode, password }, post)
  return surely(answer, () => isPasswordOf(email || phone, password))
}
