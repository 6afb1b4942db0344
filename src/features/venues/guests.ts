// Guests who have booked a room online. They need no account: the number that they booked with and the lock's serial
// say who they are, so none of this is asked in the name of the phone's user.
import { $t } from '@/locale'
import { $showToast } from '@/navigation'
import { sendHttp, type Params } from '@/platform/http'
import type { SealedNumber } from '@/platform/phoneNumber'
import { $getAppInfo } from '@/records'
import { networkText, noAnswer, type Answer } from '@/request'
import { uniEnvConfigParams } from '@/settings'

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

/** The user is told of a refusal, of an answer that doesn't come, and of one without what the next step needs. */
async function askAsGuest<Data>(
  path: string,
  params: Params,
  { method, isWhole = () => true }: { method?: string; isWhole?: (data?: Data | null) => unknown } = {},
): Promise<Answer<Data>> {
  const answer = await send<Answer<Data>>(baseURL + path, params, method)
  const isDone = answer?.code === 0
  if (isDone && isWhole(answer.data)) return answer
  const msg = answer ? (!isDone && answer.msg) || $t('server_error', '服务错误') : networkText()
  $showToast(msg)
  return { code: answer ? answer.code || -1 : noAnswer, msg, data: undefined as Data }
}

export const readNumber = (sealed: SealedNumber) =>
  askAsGuest<string>(
    '/appUser/app/wxMiniGetPhone',
    { jsCode: '', ...sealed, wxMiniAppId, appId },
    { isWhole: Boolean },
  )

/** The guest's place in the room behind a lock. */
interface Stay {
  id: string
  name: string
  certNo: string
  /** As the lock reads it, in hexadecimal digits. */
  certNoEncode: string
  gender: number
  communityId: string
  roomId: string
  roomName: string
  /** 1: the identity is proven. */
  checkInStatus: number
  accStartdatetime: string
  accEnddatetime: string
}

interface Lock {
  miniEkey: string
  platDeviceStock: { devMac: string; devKey: string }
}

/** `reaches`: the phone is to talk to the lock itself. */
export const findStay = (devSn: string, phone: string, reaches = true) =>
  askAsGuest<{ persEmp: Stay; devDevice: Lock }>(
    '/persEmpHousehold/app/getByPhoneAndDevSn',
    { devSn, phone, appId },
    { method: 'GET', isWhole: (data) => data?.persEmp && (!reaches || data.devDevice?.platDeviceStock) },
  )

/** What the first step hands to the second one. */
export type CheckIn = Record<
  Exclude<keyof Stay, 'id' | 'certNoEncode'> | 'phone' | 'devSn' | 'deviceId' | 'miniEkey',
  string
> &
  Partial<Record<'devKey' | 'id' | 'certNoEncode', string>>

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

/** The token with which the guest's openings are recorded; empty where the door service doesn't know them. */
export async function signInGuest(account: string) {
  const params = { account, appId, appSecret, accountType: 1 }
  const answer = await send<Answer<{ accessToken?: string }>>(`${baseURL}/appUserSdk/login`, params)
  return (answer?.code === 0 && answer.data?.accessToken) || ''
}

const openedByPhone = 19

export const recordOpening = (token: string, devSn: string, eventTime: string) =>
  send(
    `${baseURL}/appBluetoothSdk/addEventLog?accessToken=${encodeURIComponent(token)}`,
    [
      {
        devSn,
        eventType: openedByPhone,
        terminalApplyType: 2,
        terminalOsType: $getAppInfo().systemInfo?.osType ?? 1,
        eventTime,
      },
    ],
    'POST',
    json,
  )

/** A password for a lock, good for the stay. The user is told why there is none. */
export async function fetchLockPassword(params: Params): Promise<Answer<string | undefined>> {
  const address = `${lockPasswordServer || baseURL}/varnock/lock_temppwd`
  const answer = await send<{ ret: number; temp_pwd?: string; msg?: string }>(address, params, 'POST', json)
  const msg = answer?.msg || '生成临时二维码失败'
  if (answer?.ret !== 0) $showToast(msg)
  return { code: answer?.ret ?? noAnswer, msg, data: answer?.temp_pwd }
}
