// The user's doors: their list, stored for when the server can't be reached, and their remote opening.
import { $t } from '@/locale'
import { $showLog } from '@/platform/log'
import { $editUserInfo, $getUserInfo, type Door } from '@/records'
import {
  listOf,
  load,
  request,
  requestWithoutNetworkError,
  noAnswer,
  notSignedIn,
  type RequestOptions,
} from '@/request'

export interface DoorListOptions {
  /** Without it, the server uses the current community and the answer isn't stored. Empty if the user has none. */
  communityId?: string | number
  isShowLoading?: boolean
  /** Doesn't tell the user if the server refuses: the stored list is used. */
  hasCallback?: boolean
  /** "/sqDoor/app/getAllDoorRole" returns the doors of all communities. */
  url?: '/sqDoor/app/getDoorRole' | '/sqDoor/app/getAllDoorRole'
  [field: string]: unknown
}

export interface DoorListAnswer {
  /** 0, even if the server refused; -2 if it didn't answer; 1028 if the user is no longer signed in. */
  code: 0 | -2 | typeof notSignedIn
  msg: string
  /** The server's list, or else the stored one, if any. */
  data?: Door[]
}

/** The doors that the user may open, from the server or else from the phone. Never rejects. */
export async function $fetchDevList(options: DoorListOptions = {}): Promise<DoorListAnswer> {
  const { url = '/sqDoor/app/getDoorRole', isShowLoading, hasCallback, ...fields } = options
  const { communityId } = fields
  const reply = await requestWithoutNetworkError<Door[]>(url, fields, {
    isShowLoading,
    hasCallback,
    timeout: 10000,
  })

  if (reply.code === 0) {
    // Some servers send no list if there are no doors.
    const data = reply.data ?? []
    if (url === '/sqDoor/app/getAllDoorRole') $editUserInfo({ allDevList: data, allDevListTime: Date.now() })
    else if (communityId !== undefined) {
      $editUserInfo(`devList-${communityId}`, data)
      $editUserInfo(`devListTime-${communityId}`, Date.now())
    }
    return { code: 0, msg: '', data }
  }
  if (reply.code === notSignedIn) return { code: notSignedIn, msg: '' }
  const user = $getUserInfo()
  const ofCommunity = user?.[`devList-${communityId}`]
  if (reply.code !== noAnswer) return { code: 0, msg: '', data: ofCommunity }
  const data = communityId === undefined ? user?.allDevList : ofCommunity
  $showLog('doors from the last answer', { communityId, doors: data?.length })
  return { code: -2, msg: $t('timeout', '网络超时'), data }
}

/** The community's doors that the user may open, always from the server: for lists to choose from. */
export const fetchOwnDoors = (communityId: string) =>
  listOf(load<Door[]>('/sqDoor/app/getDoorRole', { communityId }))

const maxAge = 7 * 24 * 3600 * 1000
/** Whether stored data is too old to use: a user who has moved out may keep the phone offline. */
export const isTooOldToUse = (time: number | undefined) => time !== undefined && Date.now() - time >= maxAge

/** The stored doors of a community; `undefined` after seven days. */
export function keptDoors(communityId: string | number = '') {
  // Delete them: a user who has moved out could otherwise set the phone's date back.
  if (isTooOldToUse($getUserInfo()?.[`devListTime-${communityId}`]))
    $editUserInfo(`devList-${communityId}`, undefined)
  return $getUserInfo()?.[`devList-${communityId}`]
}

/** Like `$fetchDevList`, but doesn't fall back on stored lists that are seven days old or more. */
export function $getDevList(options: DoorListOptions) {
  const { communityId } = options
  const user = $getUserInfo()
  if (isTooOldToUse(user?.allDevListTime)) $editUserInfo('allDevList', [])
  if (isTooOldToUse(user?.[`devListTime-${communityId}`])) $editUserInfo(`devList-${communityId}`, [])
  return $fetchDevList(options)
}

/**
 * Asks the server to open a door. `code` 0: it is open. 11001: it opens as soon as the server reaches it, and `msg` says
 * so. `isShowLoad` is a field of the request; the loading indicator follows `options`.
 */
export const askServerToOpen = (
  { devSn, relayIndex, isShowLoad }: { devSn: string; relayIndex?: string | number; isShowLoad?: boolean },
  options?: RequestOptions,
) => request('/sqDoor/app/openDoor', { relayIndex, devSn, isShowLoad }, options)
