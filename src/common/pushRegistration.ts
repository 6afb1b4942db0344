// Brings the user's push messages to this phone. What each message does stands in sdkUtil/push.ts.
import { $showLog } from '@/platform/log'
import { onPushMessage, pushClientId } from '@/platform/push'
import { readStored, store } from '@/platform/storage'
import { $getAppInfo, $getUserInfo, $getUserToken } from '@/records'
import { ask } from '@/request'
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

/** Tells the server which push client the signed-in account has. True when the server has taken it. */
export async function $uploadApnsToken({ cid }: { cid: string }, brand?: string): Promise<boolean> {
  const { systemInfo } = $getAppInfo()
  const { code } = await ask('/appUserSdk/uploadLoginInfo', {
    account: $getUserInfo()?.phone,
    osType: systemInfo?.osName,
    deviceBrand: brand ?? systemInfo?.terminalDeviceBrand,
    appType: 1,
    uniPushToken: cid,
  })
  $showLog('push client', { code })
  return code === 0
}

/** The server's word for it, in the place of a phone's brand. */
const pushServiceName = 'uniapp'

/** OPPO and vivo phones get their messages as clients of a push service of their own, which the server must know. */
export async function reportPushClient() {
  const cid = await pushClientId()
  if (!cid || cid === readStored('uniPushCid')) return
  if (await $uploadApnsToken({ cid }, pushServiceName)) store('uniPushCid', cid)
}
