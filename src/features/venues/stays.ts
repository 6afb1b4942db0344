// Guests who have booked a room online. They need no account, as their phone number and the lock's serial identify
// them. So these requests don't use the account that is signed in on the phone.
import { $t } from '@/locale'
import { $showToast } from '@/navigation'
import { sendHttp, type Params } from '@/platform/http'
import type { SealedNumber } from '@/platform/phoneNumber'
import { networkErrorText, noAnswer, type Answer } from '@/request'
import { uniEnvConfigParams } from '@/settings'
import { reportOpening } from './guestDoors'

const { appId, appSecret, baseURL, lockPasswordServer, wxMiniAppId } = uniEnvConfigParams

const form = 'application/x-www-form-urlencoded'
const json = 'application/json'

async function send<Body>(address: string, params: Params, method = 'POST', type = form) {
  try {
    const { body } = await sendHttp({ address, method, params, headers: { 'content-type': type } })
    return typeof body === 'object' && body !== null ? (body as Body) : undefined
  } catch {
    return
  }
}

// Tells the user if the server refuses, doesn't answer, or leaves out what the next step needs.
async function askAsGuest<Data>(
  path: string,
  params: Params,
  {
    method,
    isWhole = () => true,
    showNetworkError = true,
  }: { method?: string; isWhole?: (data?: Data | null) => unknown; showNetworkError?: boolean } = {},
): Promise<Answer<Data>> {
  const answer = await send<Answer<Data>>(baseURL + path, params, method)
  const isDone = answer?.code === 0
  if (isDone && isWhole(answer.data)) return answer
  const msg = answer ? (!isDone && answer.msg) || $t('server_error', '服务错误') : networkErrorText()
  if (answer || showNetworkError) $showToast(msg)
  return { code: answer ? answer.code || -1 : noAnswer, msg, data: undefined as Data }
}

export const fetchPhoneNumber = (sealed: SealedNumber) =>
  askAsGuest<string>(
    '/appUser/app/wxMiniGetPhone',
    { jsCode: '', ...sealed, wxMiniAppId, appId },
    { isWhole: Boolean },
  )

/** The guest's record for the room to which the lock belongs. */
export interface Stay {
  id: string
  name: string
  certNo: string
  /** `certNo` as the lock reads it, in hexadecimal digits. */
  certNoEncode: string
  gender: number
  communityId: string
  roomId: string
  roomName: string
  /** 1: the guest's identity is verified. */
  checkInStatus: number
  /** The stay, from and to: "YYYY-MM-DD HH:mm:ss", or null if the booking leaves it open. */
  accStartdatetime: string | null
  accEnddatetime: string | null
}

interface Lock {
  miniEkey: string
  platDeviceStock: { devMac: string; devKey: string }
}

/** `needsLock`: whether the phone connects to the lock itself, and needs the data for it. */
export async function fetchStay(
  devSn: string,
  phone: string,
  { needsLock = true, showNetworkError = true } = {},
) {
  const answer = await askAsGuest<{ persEmp: Stay; devDevice: Lock }>(
    '/persEmpHousehold/app/getByPhoneAndDevSn',
    { devSn, phone, appId },
    {
      method: 'GET',
      isWhole: (data) => data?.persEmp && (!needsLock || data.devDevice?.platDeviceStock),
      showNetworkError,
    },
  )
  // The server may give days without times.
  const stay = answer.data?.persEmp
  if (stay?.accStartdatetime?.length === 10) stay.accStartdatetime += ' 00:00:00'
  if (stay?.accEnddatetime?.length === 10) stay.accEnddatetime += ' 23:59:59'
  return answer
}

/** The values that the registration page passes to the check-in page. */
export type CheckIn = Record<
  | 'name'
  | 'certNo'
  | 'gender'
  | 'communityId'
  | 'roomId'
  | 'roomName'
  | 'checkInStatus'
  | 'phone'
  | 'devSn'
  | 'deviceId'
  | 'miniEkey',
  string
> &
  Partial<Record<'accStartdatetime' | 'accEnddatetime' | 'devKey' | 'id' | 'certNoEncode', string>>

export const verifyFace = (
  { name, certNo, gender, communityId, roomId }: CheckIn,
  faceCaptureImage: string,
) =>
  askAsGuest('/persEmpHousehold/app/verifyIdCardPhoto', {
    realName: name,
    idCard: certNo,
    gender,
    faceCaptureImage,
    communityId,
    roomId,
    appId,
  })

/** Returns the token for recording the guest's openings. Empty if the server doesn't know the guest. */
export async function signInGuest(account: string) {
  const params = { account, appId, appSecret, accountType: 1 }
  const answer = await send<Answer<{ accessToken?: string }>>(`${baseURL}/appUserSdk/login`, params)
  return (answer?.code === 0 && answer.data?.accessToken) || ''
}

export const recordOpening = (token: string, devSn: string, eventTime: string) =>
  reportOpening(baseURL, token, devSn, eventTime)

/** Fetches a password for the lock that is valid during the stay. If there is none, the user is told why. */
export async function fetchLockPassword(params: Params): Promise<Answer<string | undefined>> {
  const address = `${lockPasswordServer || baseURL}/varnock/lock_temppwd`
  const answer = await send<{ ret: number; temp_pwd?: string; msg?: string }>(address, params, 'POST', json)
  const msg = answer?.msg || '生成临时二维码失败'
  if (answer?.ret !== 0) $showToast(msg)
  return { code: answer?.ret ?? noAnswer, msg, data: answer?.temp_pwd }
}
