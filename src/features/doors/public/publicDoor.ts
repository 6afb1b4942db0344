// The QR codes on public doors: looks up the door that a code belongs to, and opens it for the user who scanned it.
import { $getURLParams } from '@/common/format'
import { $sdkUtil } from '@/common/sdkUtil'
import { $t } from '@/locale'
import { decode, onShow } from '@/navigation'
import { errorCodes, hasMakerPlugins } from '@/platform/makerPlugins'
import { readStored, store } from '@/platform/storage'
import type { Door } from '@/records'
import { request, noAnswer, notSignedIn, type Answer, type RequestOptions } from '@/request'
import { uniEnvConfigParams } from '@/settings'
import { accepted, isOpened, successText, type OpenResult } from '../opening'

const { aliMiniAppId } = uniEnvConfigParams

/** The server's record of the door that a scanned code belongs to. */
export interface PublicDoor extends Door {
  /** Serial of the code, not of the device. */
  virtualSn: string
  communityName?: string
  name?: string
  /** Code of the user's identity at this door. */
  userType?: string
  /** 1: the user may unbind the code from its device. */
  isCanUnbind?: number
  /** Codes of the delivery companies that may pass; without a list, all of them. */
  supportIdentityCode?: string[] | null
  /** 0: the door doesn't admit visitors. */
  isSupportVis?: number
}

/** The door scanned last. It has only a `virtualSn` if the server refused the code. */
export const scannedDoor = () => readStored<Partial<PublicDoor>>('pxyDevInfo') ?? {}

/**
 * Sends a request that needs no account. If the user's token has expired, it is sent again without one. The caller
 * shows failures, for which `msg` is never empty.
 */
export async function askForAnyone<Data>(
  path: string,
  data: Record<string, unknown>,
  options: RequestOptions = {},
): Promise<Answer<Data>> {
  const send = () => request<Data>(path, { ...data, isForceLogin: false }, { ...options, hasCallback: true })
  let answer = await send()
  if (answer.code === notSignedIn) answer = await send()
  if (isOpened(answer.code)) return answer
  const { msg, data: details } = answer
  return {
    ...answer,
    msg: msg || (details as { msg?: string } | null)?.msg || $t('server_error', '服务错误'),
  }
}

export const networkFailure = () => $t('open-door.net-error', '网络异常')
export const notActivated = 10400

/** Identity codes of residents and staff. */
export const residentAndStaffTypes = ['0101', '0102']
export const stranger = '0000'

let lastScanned = ''
let readAt = 0
/** Whether the scanned door was looked up within the last two minutes. An older record may name the wrong door. */
export const hasFreshDoorData = () => Date.now() - readAt < 120_000

/** Looks up a code's door and stores it as the scanned one, unless the user has scanned another code meanwhile. */
export async function getDataByVirtualSn(virtualSn: string): Promise<Answer<PublicDoor>> {
  lastScanned = virtualSn
  const keep = (door: Partial<PublicDoor>, time: number) => {
    if (lastScanned !== virtualSn) return
    store('pxyDevInfo', door)
    readAt = time
  }
  const answer = await askForAnyone<PublicDoor>(
    '/devDevice/app/getDataByVirtualSn',
    { virtualSn, type: 1, aliMiniAppId },
    { isShowLoading: false },
  )
  // Treat a success without a door like a missing answer.
  if (answer.code === noAnswer || (answer.code === 0 && !answer.data))
    return { ...answer, code: noAnswer, msg: networkFailure() }
  if (answer.code !== 0) {
    keep({ virtualSn }, 0)
    return answer
  }
  const { userType = '' } = answer.data
  const data = {
    ...answer.data,
    virtualSn,
    userType: residentAndStaffTypes.includes(userType) ? userType : stranger,
  }
  keep(data, Date.now())
  return { ...answer, data }
}

/**
 * The scanned door, for pages on which the user chooses an identity for it or opens it. It is stored again when they
 * return, as they may have scanned another door meanwhile, and is looked up again before it opens.
 */
export function useScannedDoor() {
  const door = scannedDoor()
  onShow((returns) => {
    if (!returns) return
    lastScanned = door.virtualSn ?? ''
    store('pxyDevInfo', door)
    readAt = 0
  })
  return door
}

// Refusals after which Bluetooth must not open the door either.
const refused = [10001, 10002, notSignedIn]

/** Opens the door through the server, or over Bluetooth if the door has no network connection or can't be reached. */
export async function openPublicDoor(door: Door, userType: string): Promise<OpenResult> {
  if (door.isSupportNetwork !== 1) return openOverBluetooth(door)
  const { code, msg } = await askForAnyone(
    '/sqDoor/app/openDoor',
    { relayIndex: 1, devSn: door.devSn, source: 'pyx', aliMiniAppId, userType },
    { method: 'POST', isShowLoading: false, timeout: 3000 },
  )
  if (isOpened(code)) return { code, msg: successText(code, code === accepted ? msg : '') }
  if (code === noAnswer) return { code, msg: networkFailure() }
  // A browser has no Bluetooth: show the server's reason, not that this needs the app.
  return refused.includes(code) || !hasMakerPlugins ? { code, msg } : openOverBluetooth(door)
}

// Plainer texts for errors whose usual message is meant for technicians.
const plainWords: Record<number, () => string> = {
  [errorCodes.notNearby]: () => $t('device_far', '设备距离太远，请靠近设备后重试'),
  10000: () => $t('open_bluetooth', '请打开蓝牙'),
  10001: () => $t('open_bluetooth', '请打开蓝牙'),
  10002: () => $t('goto_app_use', '请前往APP使用此功能'),
}

async function openOverBluetooth(door: Door): Promise<OpenResult> {
  const { errCode, errMsg } = (await $sdkUtil.bluetoothOpenDoor(door, false)) ?? { errCode: -1, errMsg: '' }
  return { code: errCode, msg: plainWords[errCode]?.() ?? errMsg }
}

export const bindingOrUnbindDevice = (virtualSn: string, devSn: string, operate: 'add' | 'remove') =>
  askForAnyone('/devDevice/app/bindingOrUnbindByPyx', { type: 1, devSn, operate, virtualSn })

/** The encrypted serial in the link of a visitors' code. The whole link may be URL-encoded once more. */
export function encryptedSerialInLink(link = '') {
  const { scene, devSn } = $getURLParams(decode(link))
  return scene || devSn || ''
}

/** Opens the door of a visitors' code, if a resident has invited this phone number. */
export async function saveOpenDoor(encryptDevSn: string, phone: string): Promise<OpenResult> {
  const { appId } = uniEnvConfigParams
  const { code, msg } = await askForAnyone(
    '/sqDoor/h5/scanCodeOpenDoor',
    { appId, encryptDevSn, phone },
    { method: 'POST', isShowLoading: false },
  )
  return { code, msg: isOpened(code) ? successText(code, msg) : msg }
}
