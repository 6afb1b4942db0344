// What must hold before a device is reached over Bluetooth: the adapter is on, the phone lets the app see nearby
// devices and, for scans, the location service is on. Who has gone on to another page isn't asked for it.
import { $parseFloat } from '@/common/format'
import {
  checkSystemEnableLocation,
  explain,
  gotoAppPermissionSetting,
  gotoSystemLocationSetting,
  permissionKinds,
} from '@/common/phonePermission'
import { $t } from '@/locale'
import { $showToast, markPage, showModal, whileLoading } from '@/navigation'
import { openAdapter, switchOnAdapter, type AdapterFailure } from '@/platform/bluetoothAdapter'
import { permissionPlugin } from '@/platform/makerPlugins'
import { $getAppInfo, $platformObj } from '@/records'
import { isIos } from './start'

/** 0 on other phones. */
export const androidVersion = () =>
  $platformObj.isAndroid() ? parseInt(/\d+/.exec($getAppInfo().systemInfo!.system)?.[0] ?? '0', 10) : 0

export const iosVersionAbove = (digits: number) =>
  isIos() && $parseFloat($getAppInfo().systemInfo!.system) > digits

const notAllowed = 10000
const inBrowser = 10002

/**
 * Opens the Bluetooth adapter; gives the failure when it can't be opened. With `prompt` the user is asked to switch
 * it on, and starts the operation anew afterwards.
 */
export async function bluetoothFailure(
  prompt: boolean,
  askForIt: (failure: AdapterFailure) => unknown = offerBluetooth,
) {
  const isHere = markPage()
  const failure = await openAdapter()
  if (failure?.errCode === inBrowser && prompt) $showToast($t('goto_app_use', '请前往APP使用此功能'))
  else if (failure && prompt && isHere()) void askForIt(failure)
  return failure
}

async function offerBluetooth({ errCode }: AdapterFailure) {
  const wanted = await showModal({
    title: $t('kind_tips', '温馨提示！'),
    content: iosVersionAbove(1300)
      ? $t(
          'needs_to_turn_on_bluetooth_auth',
          '此功能需开启系统蓝牙，并打开设置-Hestrel-蓝牙进行授权，是否现在去授权？',
        )
      : $t('needs_to_turn_on_bluetooth', '此功能需开启蓝牙，是否现在去开启？'),
    confirmText: $t('open_action', '打开'),
    cancelText: $t('refuse_action', '拒绝'),
  })
  if (!wanted) return
  if (errCode === notAllowed || !(await switchOnAdapter())) gotoAppPermissionSetting()
}

/** Other languages say it in one way. */
export const allowNearby = (chinese: string) => $t('open-door.near-device-permission-tip', chinese)

/** Android 12 and later ask the user whether the app may see nearby devices. */
export async function mayReachDevices() {
  if (androidVersion() < 12 || !(await permissionPlugin.offers('obtainBluetoothpermission'))) return true
  const isHere = markPage()
  const slow = setTimeout($showToast, 5000, allowNearby('无法获取到设备权限'))
  const endExplaining = explain(permissionKinds['near-device'])
  const asking = permissionPlugin.ask('obtainBluetoothpermission', [])
  const answer = await whileLoading(asking, $t('loading', '加载中...'))
  clearTimeout(slow)
  endExplaining()
  if (answer?.errorCode === 0) return true
  if (isHere()) void offerPermission()
  return false
}

/** Asks the user for both, before it is looked up what a device is to be told. */
export const isReady = async () => !(await bluetoothFailure(true)) && (await mayReachDevices())

async function offerPermission() {
  const content = allowNearby('需要授权附近的设备权限，否则APP功能将会受到影响，是否确定授权？')
  if (await showModal({ title: $t('kind_tips', '温馨提示'), content })) gotoAppPermissionSetting()
}

/** Android finds devices only while its location service is on. The scan doesn't wait for the user's answer. */
export async function remindOfLocation() {
  const isHere = markPage()
  if (androidVersion() < 10 || (await checkSystemEnableLocation()) || !isHere()) return
  const content = $t('open-door.please-open-location-service', '请打开定位服务功能')
  if (await showModal({ title: $t('kind_tips', '温馨提示'), content })) gotoSystemLocationSetting()
}
