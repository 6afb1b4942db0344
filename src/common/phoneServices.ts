import { $editUserInfo, $getUserInfo } from '@/records'

/** Stops the repeated opening of nearby doors when the user signs out. */
export function $closeNearFieldDoorOpen() {
  clearInterval($getUserInfo()?.timerId ?? undefined)
  $editUserInfo('timerId', null)
}

/** Stores the number of replies that the user hasn't read. */
export const $setMineTabbarBadge = (count = 0) => $editUserInfo('unReadCount', count)
