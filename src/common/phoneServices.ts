import { $editUserInfo, $getUserInfo } from '@/records'

/** Ends the repeated opening of nearby doors, at sign-out. */
export function $closeNearFieldDoorOpen() {
  clearInterval($getUserInfo()?.timerId ?? undefined)
  $editUserInfo('timerId', null)
}

/** Keeps the number of answers that the user hasn't read. */
export const $setMineTabbarBadge = (count = 0) => $editUserInfo('unReadCount', count)
