import { $getAppInfo } from '@/records'
import { ask, isLost, surely } from '@/request'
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
  return surely(ask(path, fields, post), () => isRegistered(verified))
}

/** The answer to whether an e-mail address is free, where it isn't. For a phone number any refusal says so. */
export const taken = 10000

/** Whether the phone number or e-mail address has an account by now. */
async function isRegistered({ phone, email }: Verified) {
  const path = email ? '/appUser/app/verifyEmail' : '/appUser/app/verifyPhone'
  const { code } = await ask(path, email ? { email } : { phone }, { hasCallback: true })
  return email ? code === taken : code !== 0 && !isLost(code)
}

export function resetPassword({ phone, email, verifyCode }: Verified, password: string) {
  if (email) return ask('/appUser/app/emailForgetPassword', { email, verifyCode, password }, post)
  return ask('/appUser/app/appForgetPassword', { phone, verifyCode, password }, post)
}
