// What begins when somebody signs in. The way out has its own file: the first screen loads without it.
import { registerPush } from '@/common/pushRegistration'
import { $sdkUtil } from '@/common/sdkUtil'
import { $t } from '@/locale'
import { $showToast, restartAt } from '@/navigation'
import { readStored, removeStored, store } from '@/platform/storage'
import type { UserRecord } from '@/records'
import { uniEnvConfigParams } from '@/settings'

/**
 * What features keep of the user beside the user record. A record that the next user of the phone must not see
 * belongs into this list.
 */
export const personalKeys = [
  'accessToken',
  'appointmentChargingInfo',
  'authIdAgreePrivacyPolicy',
  'certTypeIndex',
  'communityId',
  'devList',
  'getCarOut',
  'hasCheckedDevGroupAuthInSession',
  'historyWifiList',
  'home-wyDept',
  'homeInfo',
  'identilyPrivacyPolicy',
  'ifLogin',
  'isNotFirstTipsDevmsg',
  'isNotPushAuthorizedVis',
  'loginAgreePrivacyPolicy',
  'loginInfo',
  'mainPageMenuList',
  'mainPageSecondMenuList',
  'nickname',
  'noCarEvent',
  'personalCodeData',
  'personalPrivacyPolicy',
  'pxyDevInfo',
  'scanCodeOpenDoorPhone',
  'swiperImgList',
  'uniPushCid',
  'userInfo',
  'verifyStatus',
  'visCertNo',
  'visGender',
  'visName',
  'visPhone',
  'visitedEmpHistory',
]

/** The one road into the app, whichever way the user signed in. */
export async function enter(user: UserRecord) {
  $showToast($t('login_success', '登录成功'))
  const userId = String(user.id ?? user.phone)
  if (readStored('lastUserId') !== userId) removeStored(...personalKeys, 'isOpenQuickDoorOpen')
  removeStored('personalCodeData', 'verifyStatus')
  store('lastUserId', userId)
  store('ifLogin', true)
  store('userInfo', user)

  const { phone = '' } = user
  const { baseURL, appId, appSecret } = uniEnvConfigParams
  void $sdkUtil.loginVPhoneServer(phone)
  void registerPush()
  void $sdkUtil.bluetoothlogin(phone, baseURL, appId, appSecret)
  await restartAt('/pages/main/main')
}
