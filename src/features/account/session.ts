// Starts a user's session. Signing out is in a file of its own, because the first screen doesn't need it.
import { registerPush } from '@/common/pushRegistration'
import { $sdkUtil } from '@/common/sdkUtil'
import { $t } from '@/locale'
import { $showToast, restartAt } from '@/navigation'
import { readStored, removeStored, store } from '@/platform/storage'
import { $getUserToken, endRecords, type UserRecord } from '@/records'
import { uniEnvConfigParams } from '@/settings'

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
  if (readStored('lastUserId') !== userId) endRecords('newUser')
  endRecords('signIn')
  store('lastUserId', userId)
  store('ifLogin', true)
  store('userInfo', user)
  connect(user.phone)
  await restartAt('/pages/main/main')
}
