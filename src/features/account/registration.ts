import { $getAppInfo } from '@/records'
import { request, recoverIfLost } from '@/request'
import { canSignIn } from './signIn'
import type { VerifiedAccount } from './verification'

// A GET request would have the password in its URL, and servers write URLs into their logs.
const post = { method: 'POST' }

export function register(verified: VerifiedAccount, passwords: { password: string; password2: string }) {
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
  return recoverIfLost(request(path, fields, post), () => isRegistered(verified, passwords.password))
}

/** The server's code if an e-mail address is already registered. */
export const emailTaken = 10000

// Whether the account exists now.
async function isRegistered({ phone = '', email }: VerifiedAccount, password: string) {
  if (email)
    return (await request('/appUser/app/verifyEmail', { email }, { hasCallback: true })).code === emailTaken
  // Try the password, because no request tells reliably if a phone number is registered. The server may also refuse
  // because of too many requests.
  return canSignIn(phone, password)
}

export function resetPassword({ phone = '', email, verifyCode }: VerifiedAccount, password: string) {
  const answer = email
    ? request('/appUser/app/emailForgetPassword', { email, verifyCode, password }, post)
    : request('/appUser/app/appForgetPassword', { phone, verifyCode, password }, post)
  return recoverIfLost(answer, () => canSignIn(email || phone, password))
}
