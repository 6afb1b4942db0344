// Access to door devices, the intercom and push messages.
//
// No operation throws. Each resolves with its answer, or with `undefined` if it failed and the user has been told why.
import { $t } from '@/locale'
import { $showToast } from '@/navigation'
import { $showErrorLog } from '@/platform/log'
import * as push from './push'
import * as start from './start'

type Later<Operation> = Operation extends (...args: infer Arguments) => infer Result
  ? (...args: Arguments) => Promise<Awaited<Result> | undefined>
  : never

/** Loads the operations' module when one of them is first used. */
function later<Module, Name extends keyof Module>(load: () => Promise<Module>, ...names: Name[]) {
  const operations = names.map((name) => [
    name,
    async (...args: unknown[]) => {
      try {
        return await ((await load())[name] as (...args: unknown[]) => unknown)(...args)
      } catch (error) {
        $showErrorLog(String(name), String(error))
        $showToast($t('bt_error_code-10000', '操作失败'))
      }
    },
  ])
  return Object.fromEntries(operations) as { [Key in Name]: Later<Module[Key]> }
}

export const $sdkUtil = {
  init: start.init,
  getAppParam: start.getAppParam,
  getSystemLanguage: start.getSystemLanguage,
  initVarnockVPhoneSDK: start.initVarnockVPhoneSDK,
  autoStartFunctionEnable: start.autoStartFunctionEnable,
  exitVPhoneServer: start.exitVPhoneServer,
  registerPushSDK: push.registerPushSDK,
  addPushListener: push.addPushListener,
  handlePushMsgListener: push.handlePushMsgListener,

  ...later(
    () => import('./bluetoothOpening'),
    'bluetoothScanNearDevice',
    'silentScanning',
    'bluetoothScanDevice',
    'bluetoothOpenDoor',
    'oclickOneKeyOpen',
    'bluetoothOneKeyOpenDoor',
    'bluetoothOpenDoorNearField',
    'openDoorAduioPlay',
  ),

  ...later(
    () => import('./intercom'),
    'loginVPhoneServer',
    'callAccount',
    'addAccountToBlackList',
    'removeAccountFromBlackList',
    'getBlackList',
  ),

  ...later(
    () => import('./configuration'),
    'getDeviceConfig',
    'setAPNSetting',
    'getAPNSetting',
    'setReadSectorKey',
    'setDeviceStaticIP',
    'modifyPwd',
    'syncDeviceTime',
    'resetDeviceConfig',
    'rebootDeviceConfig',
    'setDeviceConfig',
    'getDeviceSignal',
    'setNBNetworkSetting',
    'getSimstatus',
    'getWifiList',
  ),

  ...later(() => import('./network'), 'configCommunicationParams', 'configWifi', 'configHostWifi'),

  ...later(
    () => import('./deviceData'),
    'bluetoothlogin',
    'readEID',
    'getSwipeAddCardno',
    'writeCard',
    'deleteCard',
    'cleanCard',
    'getCardNumbersFromDevice',
    'swipeAddCardModel',
    'existSwipeCardAddModel',
    'swipeCardDeleteModel',
    'existSwipeCardDeleteModel',
    'deviceRegistFingerprint',
    'deleteFingerprints',
    'syncFingerPrintToDevice',
    'cleanFingerprints',
    'upgradeDevice',
    'deviceUpgradeByNetwork',
    'getRecentOpenDoorRecordFromDevice',
    'getOpenDoorRecordFromDevice',
  ),
}
