// Password sign-in. It bypasses the request service, since the sign-in page handles every answer itself.
import { $t } from '@/locale'
import { $showToast, whileLoading } from '@/navigation'
import { sendHttp, type HttpFailure } from '@/platform/http'
import { $showLog } from '@/platform/log'
import { $getUserInfo, type UserRecord } from '@/records'
import { uniEnvConfigParams } from '@/settings'
import { terminalHeaders } from './headers'
import { networkErrorText, unreadable } from './lostAnswers'
import type { Answer } from './service'

const path = '/appUser/app/login'

/** Runs until the user is told that no answer has arrived. Signing in again stops it. */
let messageTimer: ReturnType<typeof setTimeout> | undefined

/**
 * Signs in. With `code` 0, `data` is the user's record; 10039 asks for the property office's second code, since the
 * phone is unfamiliar; otherwise `msg` is the reason. Undefined if the server can't be reached; the user is told.
 */
async function login(fields: Record<string, unknown>): Promise<Answer<UserRecord> | undefined> {
  clearTimeout(messageTimer)
  const { baseURL, appId } = uniEnvConfigParams
  const sending = sendHttp({
    address: baseURL + path,
    headers: {
      'content-type': 'application/x-www-form-urlencoded',
      ...terminalHeaders(),
      // The app doesn't ask for the user's position at sign-in.
      terminalLongitude: '',
      terminalLatitude: '',
    },
    params: { ...fields, accessToken: $getUserInfo()?.accessToken ?? '', appId },
  }).catch(({ cause }: HttpFailure) => {
    $showLog('响应错误后', { path, cause })
    messageTimer = setTimeout(() => $showToast(networkErrorText()), 1500)
  })
  const reply = await whileLoading(sending, '', true)
  if (!reply) return

  const answer = reply.body as Answer<UserRecord> | null
  $showLog('接口请求结果', { path, code: answer?.code, msg: answer?.msg })
  if (typeof answer?.code === 'number') return answer
  return { code: unreadable, msg: $t('server_error', '服务错误'), data: {} }
}

export const LoginAPI = { login }
