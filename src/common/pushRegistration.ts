// Registers this phone for the user's push messages. See sdkUtil/push.ts for how the app handles them.
import { $showLog } from '@/platform/log'
import { onPushClientMessage, registerPushClient } from '@/platform/push'
import { readStored, store } from '@/platform/storage'
import { $getAppInfo, $getUserInfo, $getUserToken } from '@/records'
import { request } from '@/request'
import { $sdkUtil } from './sdkUtil'

let isListening = false

/**
 * Lets the current user's push messages reach this phone: OPPO and vivo phones through their own push service, all
 * others through the maker's. Runs at each launch and each sign-in.
 */
export async function registerPush() {
  const phone = $getUserInfo()?.phone
  // The sign-in page stores a phone number even if nobody is signed in.
  if (!phone || !$getUserToken()) return
  if (!/^(oppo|vivo)$/i.test($getAppInfo().systemInfo?.brand ?? '')) {
    void $sdkUtil.registerPushSDK(phone)
    // The maker's service needs a moment before the app can listen to it.
    setTimeout(() => void $sdkUtil.addPushListener(), 1000)
    return
  }
  if (!isListening) {
    isListening = true
    onPushClientMessage($sdkUtil.handlePushMsgListener)
  }
  await reportPushClient()
}

/** Tells the server the push client of the current user. Returns true if the server has accepted it. */
export async function $uploadApnsToken({ cid }: { cid: string }, brand?: string): Promise<boolean> {
  const { systemInfo } = $getAppInfo()
  const { code } = await request('/appUserSdk/uploadLoginInfo', {
    account: $getUserInfo()?.phone,
    osType: systemInfo?.osName,
    deviceBrand: brand ?? systemInfo?.terminalDeviceBrand,
    appType: 1,
    uniPushToken: cid,
    isForceLogin: false,
  })
  $showLog('push client', { code })
  return code === 0
}

/** The server's name for the push service, sent in place of the phone's brand. */
const pushServiceName = 'uniapp'

/** Tells the server this phone's id at the push service of OPPO and vivo phones, so that messages can reach it. */
export async function reportPushClient() {
  const cid = await registerPushClient()
  if (!cid || cid === readStored('uniPushCid')) return
  if (await $uploadApnsToken({ cid }, pushServiceName)) store('uniPushCid', cid)
}
