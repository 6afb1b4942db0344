// What begins when somebody signs in, and what ends with it.
import { $closeNearFieldDoorOpen } from '@/common/phoneServices'
import { registerPush } from '@/common/pushRegistration'
import { $sdkUtil } from '@/common/sdkUtil'
import { $t } from '@/locale'
import { $showToast, restartAt, showModal } from '@/navigation'
import { readStored, removeStored, store } from '@/platform/storage'
import { $editUserInfo, $getAppInfo, type UserRecord } from '@/records'
import { ask, noAnswer } from '@/request'
import { uniEnvConfigParams } from '@/settings'

/**
 * What features keep of the user beside the user record. A record that the next user of the phone must not see
 * belongs into this list.
 */
const personalKeys = [
  'accessToken',
  'appointmentChargingInfo',
  'authIdAgreePrivacyPolicy',
  'certTypeIndex',
  'communityId',
  'devList',
  'hasCheckedDevGroupAuthInSession',
  'home-wyDept',
  'homeInfo',
  'ifLogin',
  'isNotFirstTipsDevmsg',
  'isNotPushAuthorizedVis',
  'loginAgreePrivacyPolicy',
  'loginInfo',
  'mainPageMenuList',
  'mainPageSecondMenuList',
  'nickname',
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

/** The one road out. The sign-in page then offers `account`, if any. */
export async function leave(account?: string) {
  $closeNearFieldDoorOpen()
  removeStored(...personalKeys)
  if (account) $editUserInfo('phone', account)
  void $sdkUtil.exitVPhoneServer()
  await restartAt('/sub-package/pages/login/login')
}

export async function signOut() {
  const question = {
    content: $t('mine.if-logout', '您是否要退出'),
    confirmText: $t('mine.confirm', '确定'),
  }
  if (!(await showModal(question))) return
  const { code, msg } = await ask('/appUser/app/logout', { clientId: $getAppInfo().clientId })
  if (code === 0) $showToast(msg)
  if (code !== noAnswer) await leave()
}
