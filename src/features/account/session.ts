// What begins when somebody signs in. The way out has its own file: the first screen loads without it.
import { registerPush } from '@/common/pushRegistration'
import { $sdkUtil } from '@/common/sdkUtil'
import { $t } from '@/locale'
import { $showToast, restartAt } from '@/navigation'
import { keepStored, readStored, removeStored, store } from '@/platform/storage'
import { $getUserToken, type UserRecord } from '@/records'
import { uniEnvConfigParams } from '@/settings'

/** What the phone keeps whoever uses it. All else is the user's and goes with them. */
const phoneKeys = [
  'appInfo',
  'deviceInfo',
  'doorOpeningTypeIndex',
  // The phone may name it again when it loads the page anew.
  'followedLink',
  'isShowQrCode',
  'lastUserId',
  // Attempts to verify an identity: a new sign-in doesn't give new ones.
  'log',
  // What doors have recorded and the server hasn't got yet.
  'notUploadedRecord',
  'platformParam',
  'privacyConsent',
  'privacyPolicyDate',
  // Doors that may still take in every card that is held to them.
  'swipeModes',
  // Payments that their payer might make twice, also after somebody else has used the phone.
  'unheardPayments',
  'univerifyInfo',
]

/** The quick opening waits for the same user to return. */
export const forgetUser = () => keepStored(...phoneKeys, 'isOpenQuickDoorOpen')

/** Door calls, messages and door devices know the user by the account's phone number or e-mail address. */
export function connect(account = '') {
  const { baseURL, appId, appSecret } = uniEnvConfigParams
  // Another phone may get the user's calls by now: the push client is reported anew.
  removeStored('uniPushCid')
  void $sdkUtil.loginVPhoneServer(account)
  void registerPush()
  void $sdkUtil.bluetoothlogin(account, baseURL, appId, appSecret)
}

/** The one road into the app, whichever way the user signed in. */
export async function enter(user: UserRecord) {
  $showToast($t('login_success', '登录成功'))
  const userId = String(user.id ?? user.phone)
  // Who isn't let in somewhere may sign in with another account without signing out.
  if ($getUserToken()) void $sdkUtil.exitVPhoneServer()
  // What another app has just handed over is meant for whoever signs in now.
  if (readStored('lastUserId') !== userId) keepStored(...phoneKeys, 'extraData')
  // Another phone may have changed them since.
  removeStored('personalCodeData', 'verifyStatus', 'loginAgreePrivacyPolicy')
  store('lastUserId', userId)
  store('ifLogin', true)
  store('userInfo', user)
  connect(user.phone)
  await restartAt('/pages/main/main')
}
