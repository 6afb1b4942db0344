import { onPushMessage } from '@/platform/push'
import { $getAppInfo, $getUserInfo, $getUserToken } from '@/records'
import { reportPushClient } from './oneTapSignIn'
import { $sdkUtil } from './sdkUtil'

let listening = false

/**
 * Lets messages for the signed-in user reach this phone: on OPPO and vivo phones through a service of its own,
 * on all others through the maker's. At each launch and each sign-in.
 */
export async function registerPush() {
  const phone = $getUserInfo()?.phone
  // The sign-in page remembers the phone number of somebody who isn't signed in.
  if (!phone || !$getUserToken()) return
  if (!/^(oppo|vivo)$/i.test($getAppInfo().systemInfo?.brand ?? '')) {
    void $sdkUtil.registerPushSDK(phone)
    // The maker's service is not ready to be listened to before.
    setTimeout(() => void $sdkUtil.addPushListener(), 1000)
    return
  }
  if (!listening) {
    listening = true
    onPushMessage($sdkUtil.handlePushMsgListener)
  }
  await reportPushClient()
}
