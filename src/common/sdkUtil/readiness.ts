// Checks before the app uses a device over Bluetooth: the adapter is on, the app may see nearby devices and, for scans,
// the location service is on. If not, the app asks the user, unless they have gone on to another page.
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
import { openAdapter, askToSwitchOnAdapter, type AdapterFailure } from '@/platform/bluetoothAdapter'
import { permissionPlugin } from '@/platform/makerPlugins'
import { $getAppInfo, $platformObj } from '@/records'
import { isIos } from './start'

/** The major version; 0 on other phones. */
export const androidVersion = () =>
  $platformObj.isAndroid() ? parseInt(/\d+/.exec($getAppInfo().systemInfo!.system)?.[0] ?? '0', 10) : 0

/** Compares all digits of the version as one number: "iOS 13.1.2" counts as 1312, but "iOS 16.1" only as 161. */
export const iosVersionAbove = (digits: number) =>
  isIos() && $parseFloat($getAppInfo().systemInfo!.system) > digits

const notAllowed = 10000
const inBrowser = 10002

/**
 * Opens the Bluetooth adapter and returns the failure, if any. With `prompt` the app asks the user to switch Bluetooth
 * on; the user then has to start the operation again.
 */
export async function bluetoothFailure(
  prompt: boolean,
  ask: () => Promise<boolean> = askToSwitchBluetoothOn,
) {
  const isHere = markPage()
  const failure = await openAdapter()
  if (failure?.errCode === inBrowser && prompt) $showToast($t('goto_app_use', '请前往APP使用此功能'))
  else if (failure && prompt && isHere()) void offerToSwitchBluetoothOn(failure, ask)
  return failure
}

const askToSwitchBluetoothOn = () =>
  showModal({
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

async function offerToSwitchBluetoothOn({ errCode }: AdapterFailure, ask: () => Promise<boolean>) {
  if (!(await ask())) return
  if (errCode === notAllowed || !(await askToSwitchOnAdapter())) gotoAppPermissionSetting()
}

/** Chinese has a text for each situation; other languages have one for all. */
export const nearbyPermissionText = (chinese: string) => $t('open-door.near-device-permission-tip', chinese)

/** Whether the app may see nearby devices: Android 12 and later ask the user. */
export async function mayReachDevices() {
  if (androidVersion() < 12 || !(await permissionPlugin.offers('obtainBluetoothpermission'))) return true
  const isHere = markPage()
  const slow = setTimeout($showToast, 5000, nearbyPermissionText('无法获取到设备权限'))
  const endExplaining = explain(permissionKinds['near-device'])
  const asking = permissionPlugin.ask('obtainBluetoothpermission', [])
  const answer = await whileLoading(asking, $t('loading', '加载中...'))
  clearTimeout(slow)
  endExplaining()
  if (answer?.errorCode === 0) return true
  if (isHere()) void offerPermission()
  return false
}

/** Asks for Bluetooth and the permission if need be. For callers that then fetch the device's data from the server. */
export const prepareBluetooth = async () => !(await bluetoothFailure(true)) && (await mayReachDevices())

async function offerPermission() {
  const content = nearbyPermissionText('需要授权附近的设备权限，否则APP功能将会受到影响，是否确定授权？')
  if (await showModal({ title: $t('kind_tips', '温馨提示'), content })) gotoAppPermissionSetting()
}

/** Android finds devices only while its location service is on. Scans don't wait for the user's answer. */
export async function remindOfLocation() {
  const isHere = markPage()
  if (androidVersion() < 10 || (await checkSystemEnableLocation()) || !isHere()) return
  const content = $t('open-door.please-open-location-service', '请打开定位服务功能')
  if (await showModal({ title: $t('kind_tips', '温馨提示'), content })) gotoSystemLocationSetting()
}
