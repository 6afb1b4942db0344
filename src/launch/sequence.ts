// Services that start while the first page is opening. Nothing waits for them.
import { $univerifyManager } from '@/common/oneTapSignIn'
import { registerPush } from '@/common/pushRegistration'
import { $sdkUtil } from '@/common/sdkUtil'
import { $t } from '@/locale'
import { $showToast, preparePage } from '@/navigation'
import { prepareAdvertising } from '@/platform/advertising'
import { disableAutocomplete } from '@/platform/keyboard'
import { watchNetwork } from '@/platform/network'
import { lockPortrait } from '@/platform/screen'
import { inShell, phoneSystem } from '@/platform/shell'
import { readStored, store } from '@/platform/storage'
import { readPhoneIds } from '@/platform/system'
import { $editAppInfo, $getAppInfo, $getHomeInfo } from '@/records'
import { request, onSignInExpired, reloadMissedData } from '@/request'
import { uniEnvConfigParams } from '@/settings'

export function startServices() {
  disableAutocomplete()
  void $univerifyManager.preLogin()
  void prepareAdvertising($getHomeInfo()?.platformConfig?.isShieldAppSplashAd !== 1)
  if (inShell) void lockPortrait()
  if (!readStored('loginAgreePrivacyPolicy')) void $sdkUtil.autoStartFunctionEnable(0)
  fillAppInfo()
  void watchNetwork(({ networkType, isConnected }) => {
    $editAppInfo('networkType', networkType)
    $editAppInfo('isConnected', isConnected)
    if (isConnected) reloadMissedData()
    else $showToast($t('not_connected', '您当前尚未联网'))
  })
  void fetchPlatformParam()

  if (phoneSystem !== 'other') void $sdkUtil.initVarnockVPhoneSDK()
  // `init` starts the push service, which must run before the user is registered with it.
  void $sdkUtil.init().then(registerPush)
  onSignInExpired(() => void $sdkUtil.exitVPhoneServer())
  void storeDeviceInfo()
  // Load the page for calls in advance, so that it opens at once when a visitor rings.
  setTimeout(preparePage, 2000, '/sub-package/pages/room/room')
}

function fillAppInfo() {
  const { logoPath, ifNeedID, company, appName } = uniEnvConfigParams
  store('appInfo', {
    ...$getAppInfo(),
    logoPath,
    ifNeedID,
    company,
    appName,
    bluetoothAdapterStatus: false,
    ...$sdkUtil.getAppParam(),
  })
}

async function fetchPlatformParam() {
  // Without the sign-in page: a link may have opened a page that needs no account, such as a visitor's at a door.
  const { code, data } = await request('/platPlatformParam/app/getPlatformParam', { isForceLogin: false })
  if (code === 0) store('platformParam', data)
}

async function storeDeviceInfo() {
  const device = await readPhoneIds(readStored('deviceInfo'))
  store('deviceInfo', device)
  $editAppInfo('terminalDeviceImei', device.imei)
  $editAppInfo('terminalDeviceImsi', device.imsi)
}
