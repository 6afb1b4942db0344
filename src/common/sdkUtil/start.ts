// What the app asks of the maker's plug-ins when it starts.
import { $t } from '@/locale'
import { $showToast } from '@/navigation'
import {
  bluetoothPlugin,
  hasMakerPlugins,
  intercomPlugin,
  languagePlugin,
  pushPlugin,
} from '@/platform/makerPlugins'
import { createNotificationChannel } from '@/platform/push'
import { $getAppInfo, $platformObj } from '@/records'
import { uniEnvConfigParams } from '@/settings'

export const isIos = () => $getAppInfo().systemInfo?.platform.includes('ios') ?? false

/** Prepares door devices and push messages. Runs once per launch, whether or not the user is signed in. */
export async function init() {
  if (!hasMakerPlugins) return
  if ($platformObj.isAndroid() && !(await bluetoothPlugin.tell('initEID')))
    $showToast('该APP不支持初始化身份证读取功能')
  void bluetoothPlugin.tell('initBluetooth')

  const brand = $getAppInfo().systemInfo?.brand.toLowerCase()
  if (brand === 'oppo')
    void createNotificationChannel('1', '用于来电消息，房屋申请通知，访客预约通知，业主审核')
  else if (brand !== 'vivo' && !isIos()) void pushPlugin.tell('initPushSDK')
}

export function getAppParam() {
  const { envType, appName, isDebug } = uniEnvConfigParams
  return { envType, currAppName: appName, isDebug }
}

/** The first page waits for the phone's language, but no longer than this, in ms. */
const languageTimeLimit = 500

/** The phone's language; `undefined` on iOS, where the app gets it without the plug-in. */
export const getSystemLanguage = async () =>
  isIos() ? undefined : languagePlugin.ask('getSystemLanguage', [], languageTimeLimit)

/** Starts the intercom. `loginVPhoneServer` signs in to it later, after the user's own sign-in. */
export async function initVarnockVPhoneSDK() {
  if (!hasMakerPlugins) return
  if (!(await intercomPlugin.tell('initVarnockVPhoneSDK', uniEnvConfigParams.baseURL)))
    $showToast($t('not_support_initializing_audio_and_video_servers', '当前app不支持初始化音视频服务器'))
  void intercomPlugin.tell('setOfflineTips', '设备已离线')
  void intercomPlugin.tell('setCodecMime', 'H264')
}

/** Sets whether a call may wake the app: 1 if so, otherwise 0. */
export async function autoStartFunctionEnable(flag: 0 | 1) {
  if (hasMakerPlugins && !isIos() && !(await intercomPlugin.tell('autoStartFunctionEnable', flag)))
    $showToast('不支持该方法')
}

export async function exitVPhoneServer() {
  if (!hasMakerPlugins) return
  if (!(await intercomPlugin.tell('exitVPhoneServer')))
    $showToast($t('does_not_support_exiting_the_audio_and_video_server', '当前app不支持退出音视频服务器'))
}
