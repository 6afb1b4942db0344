import { $getAppInfo } from '@/records'
import { ask, surely } from '@/request'
import { isPasswordOf } from './signIn'
import type { Verified } from './verification'

/** Passwords stay out of the addresses that servers on the way write into their logs. */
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
  // The code serves once.
  return surely(ask(path, fields, post), () => isRegistered(verified, passwords.password))
}

/** The answer to whether an e-mail address is free, where it isn't. */
export const taken = 10000

/** Whether the account stands by now. */
async function isRegistered({ phone = '', email }: Verified, password: string) {
  if (email) return (await ask('/appUser/app/verifyEmail', { email }, { hasCallback: true })).code === taken
  // No answer says for certain that a phone number is taken: it may be refused for too many requests.
  return isPasswordOf(phone, password)
}

export function resetPassword({ phone = '', email, verifyCode }: Verified, password: string) {
  const answer = email
    ? ask('/appUser/app/emailForgetPassword', { email, verifyCode, password }, post)
    : ask('/appUser/app/appForgetPassword', { phone, verifyCode, password }, post)
  return surely(answer, () => isPasswordOf(email || phone, password))
}
