import { chatSignInCode } from '@/platform/chatApp'
import { $showErrorLog } from '@/platform/log'
import { $getUserInfo } from '@/records'
import { ask } from '@/request'
import { uniEnvConfigParams } from '@/settings'

/** The driver's id in the companion mini-program, or "" if it isn't known. */
export async function driverId(): Promise<string> {
  try {
    const { code, data } = await ask<string>(
      '/appUser/app/getWxMiniOpenId',
      { jsCode: await chatSignInCode(), wxMiniAppId: uniEnvConfigParams.wxMiniAppId },
      { isShowLoading: false, hasCallback: true },
    )
    if (code === 0 && data) return data
  } catch (error) {
    $showErrorLog('driver not known to the chat app', String(error))
  }
  return $getUserInfo()?.wxMiniOpenId ?? ''
}
