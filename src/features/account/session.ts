// What begins when somebody signs in, and what ends with it.
import { restartAt } from '@/navigation'
import { readStored, removeStored, store } from '@/platform/storage'
import type { UserRecord } from '@/records'

/** Stored beside the user record, and nobody else's business. */
const personalKeys = [
  'accessToken',
  'communityId',
  'hasCheckedDevGroupAuthInSession',
  'home-wyDept',
  'homeInfo',
  'ifLogin',
  'isNotFirstTipsDevmsg',
  'isNotPushAuthorizedVis',
  'loginAgreePrivacyPolicy',
  'loginInfo',
  'nickname',
  'personalCodeData',
  'uniPushCid',
  'verifyStatus',
]

/** The one road into the app, whichever way the user signed in. */
export async function enter(user: UserRecord) {
  const userId = String(user.id ?? user.phone)
  removeStored('personalCodeData', 'verifyStatus')
  if (readStored('lastUserId') !== userId) removeStored(...personalKeys, 'isOpenQuickDoorOpen')
  store('lastUserId', userId)
  store('ifLogin', true)
  store('userInfo', user)
  await restartAt('/pages/main/main')
}
