// The server's interface for phones that open doors over their own Bluetooth: sign in and report openings.
import { $showToast } from '@/navigation'
import { sendHttp, type HttpFailure, type HttpRequest } from '@/platform/http'
import { $showLog } from '@/platform/log'
import { readStored, store } from '@/platform/storage'
import { $getAppInfo } from '@/records'

interface SignIn {
  baseUrl: string
  appId: string
  accessToken?: string
}

interface Answer {
  code: number
  msg?: string
  data?: { accessToken?: string }
}

/** Returns the server's answer. If none comes, `code` is -1. */
const send = async (request: HttpRequest) =>
  sendHttp(request).then(
    ({ body }) => body as Answer,
    ({ errMsg }: HttpFailure): Answer => ({ code: -1, msg: errMsg }),
  )

/** Signs in, so that the app can report to the server which doors it opens. */
export async function login(account: string, baseUrl: string, appId: string, appSecret: string) {
  store('loginInfo', { baseUrl, appId } satisfies SignIn)
  const { code, msg, data } = await send({
    address: `${baseUrl}/appUserSdk/login`,
    params: { account, appId, appSecret, accountType: 1 },
  })
  if (code === 0) store('loginInfo', { baseUrl, appId, accessToken: data?.accessToken } satisfies SignIn)
  else $showToast(msg ?? '')
}

const openedByPhone = 19

/** Tells the server which door the phone has opened. */
export const reportOpening = (baseUrl: string, accessToken: string, devSn: string, eventTime: string) =>
  send({
    address: `${baseUrl}/appBluetoothSdk/addEventLog?accessToken=${encodeURIComponent(accessToken)}`,
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    params: [
      {
        devSn,
        eventType: openedByPhone,
        terminalApplyType: 2,
        terminalOsType: $getAppInfo().systemInfo?.osType ?? 1,
        eventTime,
      },
    ],
  })

/** Without leading zeros: "2024-3-5 9:7:3". */
const timeText = (time: Date) =>
  `${time.getFullYear()}-${time.getMonth() + 1}-${time.getDate()} ${time.getHours()}:${time.getMinutes()}:${time.getSeconds()}`

/** Reports an opened door if the phone is signed in by `login`. */
export async function addOpenEvent(devSn: string) {
  const signIn = readStored<SignIn>('loginInfo')
  if (!signIn?.accessToken) return
  const { code } = await reportOpening(signIn.baseUrl, signIn.accessToken, devSn, timeText(new Date()))
  $showLog(code === 0 ? '添加蓝牙开门记录成功' : `添加蓝牙开门记录失败, errCode=${code}`)
}
