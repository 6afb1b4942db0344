import { $getAppInfo } from '@/records'
import { ask } from '@/request'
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
  return ask(verified.email ? '/appUser/app/emailRegister' : '/appUser/app/register', fields, post)
}

export function resetPassword({ phone, email, verifyCode }: Verified, password: string) {
  if (email) return ask('/appUser/app/emailForgetPassword', { email, verifyCode, password }, post)
  return ask('/appUser/app/appForgetPassword', { phone, verifyCode, password }, post)
}
