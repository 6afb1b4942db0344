// The password sign-in has rules of its own: whatever the server answers goes to the sign-in page.
import { $t } from '@/locale'
import { $showToast, whileLoading } from '@/navigation'
import { sendHttp, type HttpFailure } from '@/platform/http'
import { $showLog } from '@/platform/log'
import { $getUserInfo, type UserRecord } from '@/records'
import { uniEnvConfigParams } from '@/settings'
import { terminalHeaders } from './headers'
import { networkText, type Answer } from './service'

const path = '/appUser/app/login'

/** Says late that there was no answer; not to those who have tried again meanwhile. */
let telling: ReturnType<typeof setTimeout> | undefined

/**
 * Signs in. `code` 0 brings the user's record, 10039 asks for the second code of an unfamiliar phone, and `msg`
 * explains any other. Nothing comes back when the server wasn't reached; the user is told.
 */
async function login(fields: Record<string, unknown>): Promise<Answer<UserRecord> | undefined> {
  clearTimeout(telling)
  const { baseURL, appId } = uniEnvConfigParams
  const sending = sendHttp({
    address: baseURL + path,
    headers: {
      'content-type': 'application/x-www-form-urlencoded',
      ...terminalHeaders(),
      // The app doesn't ask where the user signs in.
      terminalLongitude: '',
      terminalLatitude: '',
    },
    params: { ...fields, accessToken: $getUserInfo()?.accessToken ?? '', appId },
  }).catch(({ cause }: HttpFailure) => {
    $showLog('响应错误后', { path, cause })
    telling = setTimeout(() => $showToast(networkText()), 1500)
  })
  const reply = await whileLoading(sending, '', true)
  if (!reply) return

  const answer = reply.body as Answer<UserRecord> | null
  $showLog('接口请求结果', { path, code: answer?.code, msg: answer?.msg })
  if (typeof answer?.code === 'number') return answer
  return { code: -10000, msg: $t('server_error', '服务错误'), data: {} }
}

export const LoginAPI = { login }
