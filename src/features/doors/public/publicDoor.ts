// The code on a public door: which door it stands for, and opening that door for whoever scanned it.
import { watch } from 'vue'
import { $getURLParams } from '@/common/format'
import { $sdkUtil } from '@/common/sdkUtil'
import { $t } from '@/locale'
import { decode, markPage, onShow } from '@/navigation'
import { readStored, store } from '@/platform/storage'
import { appVisible } from '@/platform/visibility'
import type { DoorRole } from '@/records'
import { ask, noAnswer, notSignedIn, type Answer, type AskOptions } from '@/request'
import { uniEnvConfigParams } from '@/settings'
import { accepted, isOpened, openingText, type OpenResult } from '../opening'

const { aliMiniAppId } = uniEnvConfigParams

/** What the server tells of the door behind a scanned code. */
export interface PublicDoor extends DoorRole {
  /** The serial of the code itself. */
  virtualSn: string
  communityName?: string
  name?: string
  /** What the server knows the user as at this door. */
  userType?: string
  /** 1: the user may take the code off its door. */
  isCanUnbind?: number
  /** The companies that may pass; all of them when there is no list. */
  supportIdentityCode?: string[] | null
  /** 0: no visitors. */
  isSupportVis?: number
}

/** The door scanned last; only its code where the server has refused to tell more. */
export const scannedDoor = () => readStored<Partial<PublicDoor>>('pxyDevInfo') ?? {}

/**
 * Asks for somebody who needs no account. A sign-in that has run out must not stop them: they are asked for again
 * as a stranger. The caller tells the user of a refusal, for which `msg` always has words.
 */
export async function askForAnyone<Data>(
  path: string,
  data: Record<string, unknown>,
  options: AskOptions = {},
): Promise<Answer<Data>> {
  const send = () => ask<Data>(path, { ...data, isForceLogin: false }, { ...options, hasCallback: true })
  const isHere = markPage()
  let answer = await send()
  if (answer.code === notSignedIn) {
    // Who has signed out since is gone: the door would open once more, in the name of the next user.
    if (!isHere()) return answer
    answer = await send()
  }
  if (isOpened(answer.code)) return answer
  const { msg, data: details } = answer
  return {
    ...answer,
    msg: msg || (details as { msg?: string } | null)?.msg || $t('server_error', '服务错误'),
  }
}

export const networkFailure = () => $t('open-door.net-error', '网络异常')
export const notActivated = 10400

/** Residents and staff. */
export const knownHere = ['0101', '0102']
export const stranger = '0000'

let lastScanned = ''

const readAt = new Map<string, number>()
// The time that is counted stands still while the phone sleeps.
watch(appVisible, (isVisible) => isVisible || readAt.clear(), { flush: 'sync' })
/** Whether the record still serves: the code may have been taken off its door since. The phone's clock doesn't decide. */
export const isJustRead = (virtualSn: string) =>
  performance.now() - (readAt.get(virtualSn) ?? -Infinity) < 120_000

/** Reads which door the code stands for, and keeps it as the scanned one unless another was scanned meanwhile. */
export async function getDataByVirtualSn(virtualSn: string): Promise<Answer<PublicDoor>> {
  lastScanned = virtualSn
  const keep = (door: Partial<PublicDoor>) => lastScanned === virtualSn && store('pxyDevInfo', door)
  const answer = await askForAnyone<PublicDoor>(
    '/devDevice/app/getDataByVirtualSn',
    { virtualSn, type: 1, aliMiniAppId },
    { isShowLoading: false },
  )
  // Success without a door says no more than no answer.
  if (answer.code === noAnswer || (answer.code === 0 && !answer.data))
    return { ...answer, code: noAnswer, msg: networkFailure() }
  if (answer.code !== 0) {
    keep({ virtualSn })
    return answer
  }
  const { userType = '' } = answer.data
  const data = { ...answer.data, virtualSn, userType: knownHere.includes(userType) ? userType : stranger }
  keep(data)
  readAt.set(virtualSn, performance.now())
  return { ...answer, data }
}

/**
 * For a page that leads on to the opening: gives the scanned door, which is so again when the user steps back here from
 * another one.
 */
export function useScannedDoor() {
  const door = scannedDoor()
  onShow((returns) => {
    if (!returns) return
    lastScanned = door.virtualSn ?? ''
    store('pxyDevInfo', door)
  })
  return door
}

/** The door stays shut; `notSignedIn` says that the user has signed out since. */
const refused = [10001, 10002, notSignedIn]

/** Opens the door through the server where it has a network connection, else over Bluetooth. */
export async function openPublicDoor(door: DoorRole, userType: string): Promise<OpenResult> {
  if (door.isSupportNetwork !== 1) return openOverBluetooth(door)
  const { code, msg } = await askForAnyone(
    '/sqDoor/app/openDoor',
    { relayIndex: 1, devSn: door.devSn, source: 'pyx', aliMiniAppId, userType },
    { method: 'POST', isShowLoading: false, timeout: 3000 },
  )
  if (isOpened(code)) return { code, msg: openingText(code, code === accepted ? msg : '') }
  if (code === noAnswer) return { code, msg: networkFailure() }
  return refused.includes(code) ? { code, msg } : openOverBluetooth(door)
}

/** Failures for which the user at the door needs other words than a technician. */
const plainWords: Record<number, () => string> = {
  [-106]: () => $t('device_far', '设备距离太远，请靠近设备后重试'),
  10000: () => $t('open_bluetooth', '请打开蓝牙'),
  10001: () => $t('open_bluetooth', '请打开蓝牙'),
  10002: () => $t('goto_app_use', '请前往APP使用此功能'),
}

async function openOverBluetooth(door: DoorRole): Promise<OpenResult> {
  const { errCode, errMsg } = (await $sdkUtil.bluetoothOpenDoor(door, false)) ?? { errCode: -1, errMsg: '' }
  return { code: errCode, msg: plainWords[errCode]?.() ?? errMsg }
}

/** Binds the code to a door's device, or takes it off. */
export const bindingOrUnbindDevice = (virtualSn: string, devSn: string, operate: 'add' | 'remove') =>
  askForAnyone('/devDevice/app/bindingOrUnbindByPyx', { type: 1, devSn, operate, virtualSn })

/** The enciphered serial in the link of a visitors' code. The link may have been encoded once more on its way. */
export function serialInLink(link = '') {
  const { scene, devSn } = $getURLParams(decode(link))
  return scene || devSn || ''
}

/** Opens the door of a visitors' code for the phone number that a resident has invited. */
export async function saveOpenDoor(encryptDevSn: string, phone: string): Promise<OpenResult> {
  const { appId } = uniEnvConfigParams
  const { code, msg } = await askForAnyone(
    '/sqDoor/h5/scanCodeOpenDoor',
    { appId, encryptDevSn, phone },
    { method: 'POST', isShowLoading: false },
  )
  return { code, msg: isOpened(code) ? openingText(code, msg) : msg }
}
