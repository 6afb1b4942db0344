// The user's doors and the community's home data, kept for when the server can't be reached.
import { $t } from '@/locale'
import { $showToast } from '@/navigation'
import { $showLog } from '@/platform/log'
import { $editUserInfo, $getUserInfo, currentCommunity, type DoorRole, type HomeRecord } from '@/records'
import { ask, noAnswer, notSignedIn, type AskOptions } from '@/request'

export interface DoorListOptions {
  /** Without it the server answers for the current community, and the answer is not kept. Empty: the user has none. */
  communityId?: string | number
  isShowLoading?: boolean
  /** Nobody hears of a refusal: the list kept from earlier serves. */
  hasCallback?: boolean
  /** "/sqDoor/app/getAllDoorRole" asks for the doors of all communities. */
  url?: '/sqDoor/app/getDoorRole' | '/sqDoor/app/getAllDoorRole'
  [field: string]: unknown
}

export interface DoorList {
  /** 0, also when the server refused; -2 without a connection; 1028 when the user is no longer signed in. */
  code: 0 | -2 | typeof notSignedIn
  msg: string
  /** The server's list, else the one kept from earlier, if there is one. */
  data?: DoorRole[]
}

/** Tells the user of a refusal unless the caller does, but not of a lost connection: what was kept serves then. */
export async function askQuietly<T>(path: string, data: Record<string, unknown>, options: AskOptions) {
  const reply = await ask<T>(path, data, { ...options, hasCallback: true })
  if (!options.hasCallback && ![0, noAnswer, notSignedIn].includes(reply.code)) $showToast(reply.msg)
  return reply
}

/** The doors that the user may open, from the server where possible. Always settles. */
export async function $fetchDevList(options: DoorListOptions = {}): Promise<DoorList> {
  const { url = '/sqDoor/app/getDoorRole', isShowLoading, hasCallback, ...fields } = options
  const { communityId } = fields
  const reply = await askQuietly<DoorRole[]>(url, fields, { isShowLoading, hasCallback, timeout: 10000 })

  if (reply.code === 0) {
    // Some servers send no list where there are no doors.
    const data = reply.data ?? []
    if (url === '/sqDoor/app/getAllDoorRole') $editUserInfo({ allDevList: data, allDevListTime: Date.now() })
    else if (communityId !== undefined) {
      $editUserInfo(`devList-${communityId}`, data)
      $editUserInfo(`devListTime-${communityId}`, Date.now())
    }
    return { code: 0, msg: '', data }
  }
  if (reply.code === notSignedIn) return { code: notSignedIn, msg: '' }
  const kept = $getUserInfo()
  const ofCommunity = kept?.[`devList-${communityId}`]
  if (reply.code !== noAnswer) return { code: 0, msg: '', data: ofCommunity }
  const data = communityId === undefined ? kept?.allDevList : ofCommunity
  $showLog('doors from the last answer', { communityId, doors: data?.length })
  return { code: -2, msg: $t('timeout', '网络超时'), data }
}

const keptFor = 7 * 24 * 3600 * 1000
/** What the server said then no longer serves. Who has moved out may keep the phone offline. */
export const isOld = (time: number | undefined) => time !== undefined && Date.now() - time >= keptFor

/** The doors that the server named last; nothing after seven days. */
export function keptDoors(communityId: string | number = '') {
  // For good: who has moved out could else set the phone's date back.
  if (isOld($getUserInfo()?.[`devListTime-${communityId}`]))
    $editUserInfo(`devList-${communityId}`, undefined)
  return $getUserInfo()?.[`devList-${communityId}`]
}

/** The same door as it is now, where it is still one of the user's: a device may have several. */
export const keptDoor = ({ devSn, relayIndex }: DoorRole) =>
  keptDoors(currentCommunity()?.id)?.find((one) => one.devSn === devSn && one.relayIndex === relayIndex)

/** As `$fetchDevList`, but lists kept for seven days or more no longer serve. */
export function $getDevList(options: DoorListOptions) {
  const { communityId } = options
  const user = $getUserInfo()
  if (isOld(user?.allDevListTime)) $editUserInfo('allDevList', [])
  if (isOld(user?.[`devListTime-${communityId}`])) $editUserInfo(`devList-${communityId}`, [])
  return $fetchDevList(options)
}

/** The home data of a community. Rejects with the answer when it is no success. */
export async function $getHomePageData(communityId: string | number = ''): Promise<HomeRecord> {
  const fields = { communityId, currPage: 1, isForceLogin: false }
  const reply = await askQuietly<HomeRecord>('/appHomePage/app/getHomePageData', fields, {
    isShowLoading: false,
  })
  return reply.code === 0 ? reply.data : Promise.reject(reply)
}

/** Keeps the switches of the home menu, when given, and gives those kept last. */
export function $getStorageHomePageData(switches?: Record<string, unknown>): Record<string, unknown> {
  if (switches) $editUserInfo('newHomePageData', switches)
  return $getUserInfo()?.newHomePageData ?? {}
}
