import { chatSignInCode } from '@/platform/chatApp'
import { $showErrorLog } from '@/platform/log'
import { load, noAnswer, type Answer } from '@/request'

/** Loads the user's id in the companion mini-program. Opens the chat app to ask for it. Shows no errors. */
export async function fetchOpenId(): Promise<Answer<string>> {
  try {
    const fields = { jsCode: await chatSignInCode(), isForceLogin: false }
    return await load<string>('/appUser/app/getWxMiniOpenId', fields, { hasCallback: true })
  } catch (error) {
    $showErrorLog('user not known to the chat app', String(error))
    return { code: noAnswer, msg: '微信授权登录失败', data: '' }
  }
}
