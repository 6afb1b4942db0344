// Starts a user's session. Signing out is in a file of its own, because the first screen doesn't need it.
import { registerPush } from '@/common/pushRegistration'
import { $sdkUtil } from '@/common/sdkUtil'
import { $t } from '@/locale'
import { $showToast, restartAt } from '@/navigation'
import { keepStored, readStored, removeStored, store } from '@/platform/storage'
import { $getUserToken, type UserRecord } from '@/records'
import { uniEnvConfigParams } from '@/settings'

// Stored values that belong to the phone. All others belong to the user, and are deleted when the user changes.
const phoneKeys = [
  'appInfo',
  'deviceInfo',
  'doorOpeningTypeIndex',
  // The phone may open the app with the same link again when it reloads the page.
  'followedLink',
  'isShowQrCode',
  'lastUserId',
  // The number of attempts to verify an identity. A new sign-in must not reset it.
  'log',
  // Records from doors that the server doesn't have yet.
  'notUploadedRecord',
  'platformParam',
  'privacyConsent',
  'privacyPolicyDate',
  // Doors that may still add or delete every card that is held to them.
  'swipeModes',
  // Payments without an answer. Their payer may sign in again after someone else, and must not pay twice.
  'unheardPayments',
  'univerifyInfo',
]

/** Deletes the user's data. Quick opening stays switched on, in case the same user returns. */
export const forgetUser = () => keepStored(...phoneKeys, 'isOpenQuickDoorOpen')

/** Signs in to door calls, messages and door devices. `account` is the user's phone number or e-mail address. */
export function connect(account = '') {
  const { baseURL, appId, appSecret } = uniEnvConfigParams
  // Forces a new registration for messages, because another phone may have replaced this one.
  removeStored('uniPushCid')
  void $sdkUtil.loginVPhoneServer(account)
  void registerPush()
  void $sdkUtil.bluetoothlogin(account, baseURL, appId, appSecret)
}

/** Opens the app for a user who has just signed in. All ways to sign in end here. */
export async function enter(user: UserRecord) {
  $showToast($t('login_success', '登录成功'))
  const userId = String(user.id ?? user.phone)
  // The previous user may still be signed in, because some pages open the sign-in page without signing out.
  if ($getUserToken()) void $sdkUtil.exitVPhoneServer()
  // Keep `extraData`. Another app has just passed it on for the user who signs in now.
  if (readStored('lastUserId') !== userId) keepStored(...phoneKeys, 'extraData')
  // The user may have changed these on another phone.
  removeStored('personalCodeData', 'verifyStatus', 'loginAgreePrivacyPolicy')
  store('lastUserId', userId)
  store('ifLogin', true)
  store('userInfo', user)
  connect(user.phone)
  await restartAt('/pages/main/main')
}
