import { chatSignInCode } from '@/platform/chatApp'
import { $showErrorLog } from '@/platform/log'
import { $getUserInfo } from '@/records'
import { load } from '@/request'
import { uniEnvConfigParams } from '@/settings'

/** The driver's id in the companion mini-program, or "" if it isn't known. May open the chat app to ask for it. */
export async function fetchOpenId(): Promise<string> {
  const knownId = $getUserInfo()?.wxMiniOpenId
  if (knownId) return knownId
  try {
    const { code, data } = await load<string>(
      '/appUser/app/getWxMiniOpenId',
      { jsCode: await chatSignInCode(), wxMiniAppId: uniEnvConfigParams.wxMiniAppId },
      { hasCallback: true },
    )
    if (code === 0 && data) return data
  } catch (error) {
    $showErrorLog('driver not known to the chat app', String(error))
  }
  return ''
}
