// A device's settings (network, keys, clock and lock) and the information that it reports.
import { getFormatTimeStr, pattern } from '@/common/format'
import { $t } from '@/locale'
import { $showToast, whileLoading } from '@/navigation'
import {
  bluetoothPlugin,
  type ApnSettings,
  type Device,
  type DeviceMethods,
  type StaticAddress,
} from '@/platform/makerPlugins'
import { meaningAndFailure, notSupported, operate, type OperationOptions } from './deviceOperation'
import { androidVersion } from './readiness'

/**
 * Reads a device's settings, with `deviceDate` as "YYYY-MM-DD HH:mm:ss". With `showSuccess` the user is also told of
 * success; without `showUi` nothing is shown.
 */
export async function getDeviceConfig(device: Device, showSuccess = false, showUi = true) {
  const options: OperationOptions = {
    busy: '',
    success: showSuccess && ['successfully_get_dev_info', '获取设备系统信息成功'],
    timeout: ['timeout_get_dev_info', '获取设备系统信息超时'],
    failure: ['failed_get_dev_info', '获取设备系统信息失败'],
    unsupported: ['no_support', '当前app不支持获取设备系统信息功能'],
  }
  const answer = await operate(
    'getDeviceConfig',
    [device],
    showUi ? options : { withoutBluetoothPrompts: true },
  )
  if (answer?.data?.deviceDate) answer.data.deviceDate = getFormatTimeStr(answer.data.deviceDate)
  return answer
}

/**
 * Sets the access point of a cellular device; three empty texts reset it. Returns the answer even if it failed, and
 * tells the user the result only with `showResult`.
 */
export const setAPNSetting = (device: Device, parameters: ApnSettings, showResult = false) =>
  operate('setAPNSetting', [device, parameters], {
    busy: '',
    success: showResult && ['successfully_configured', '配置成功'],
    failure: showResult ? ['set_failed', '配置失败'] : undefined,
    unsupported: showResult ? notSupported : undefined,
    returnFailures: true,
  })

export const getAPNSetting = (device: Device, showSuccess = false) =>
  operate('getAPNSetting', [device], {
    busy: '',
    success: showSuccess && ['acquire_success', '获取APN信息成功'],
    timeout: ['get_timeout', '获取APN信息超时'],
    failure: ['get_fail', '获取APN信息失败'],
    unsupported: notSupported,
  })

/** Sets the key of the card sector that the device reads. */
export const setReadSectorKey = (...args: Parameters<DeviceMethods['setReadSectorKey']>) =>
  operate('setReadSectorKey', args, {
    busy: '',
    success: ['successfully_configured', '配置读卡扇区密钥成功'],
    timeout: ['timeout_configured', '配置读卡扇区密钥超时'],
    failure: ['failed_configured', '配置读卡扇区密钥失败'],
    wording: meaningAndFailure,
    unsupported: ['no_support', '当前app不支持配置读卡扇区密钥功能'],
  })

export const setDeviceStaticIP = (device: Device, parameters: StaticAddress) =>
  operate('setDeviceStaticIP', [device, parameters], {
    busy: '',
    success: ['successfully_configured', '配置设备IP地址成功'],
    timeout: ['timeout_configured', '配置设备IP地址超时'],
    failure: ['failed_configured', '配置设备IP地址失败'],
    wording: meaningAndFailure,
    unsupported: ['no_support', '当前app不支持配置设备IP地址功能'],
  })

/** Changes the password that opens the door in an emergency. */
export const modifyPwd = (
  device: Device,
  passwords: { oldPwd: string; newPwd: string },
  showSuccess = false,
) =>
  operate('modifyPwd', [device, passwords], {
    busy: '',
    success: showSuccess && ['set_pwd_succeed', '配置紧急开门密码成功'],
    timeout: ['set_pwd_timeout', '配置紧急开门密码超时'],
    failure: ['set_pwd_failed', '配置紧急开门密码失败'],
    unsupported: notSupported,
  })

/** The time as devices expect it: "yyyyMMddHHmmss" and the weekday, from 01 (Monday) to 07 (Sunday). */
export const deviceTime = (time: Date) => `${pattern(time, 'yyyyMMddHHmmss')}0${time.getDay() || 7}`

/** Sets the device's clock, by default to the phone's time. Returns the answer even if it failed. */
export const syncDeviceTime = (device: Device, time = deviceTime(new Date())) =>
  operate('syncDeviceTime', [device, time], {
    busy: '',
    success: ['successfully_configured', '同步设备时间成功'],
    timeout: ['timeout_configured', '同步设备时间超时'],
    failure: ['failed_configured', '同步设备时间失败'],
    unsupported: ['no_support', '当前app不支持同步设备时间功能'],
    returnFailures: true,
  })

export const resetDeviceConfig = (device: Device) =>
  operate('resetDeviceConfig', [device], {
    busy: '',
    success: ['reset_dev_success', '恢复设备出厂设置成功'],
    timeout: ['reset_dev_timeout', '恢复设备出厂设置超时'],
    failure: ['reset_dev_failed', '恢复设备出厂设置失败'],
    unsupported: ['no_support', '当前app不支持获取设备系统信息功能'],
  })

export const rebootDeviceConfig = (device: Device) =>
  operate('rebootDevice', [device], {
    busy: '',
    success: ['set_success', '重启设备成功'],
    timeout: ['set_overtime', '重启设备超时'],
    failure: ['set_fail', '重启设备设置失败'],
    unsupported: ['no_support', '当前app不支持获取设备系统信息功能'],
  })

/** Sets how the lock opens and for how long. Returns the answer even if it failed. */
export const setDeviceConfig = (...args: Parameters<DeviceMethods['setDeviceConfig']>) =>
  operate('setDeviceConfig', args, {
    busy: '',
    success: ['set_open_time_success', '配置蓝牙开锁时长成功'],
    timeout: ['set_open_time_timeout', '配置蓝牙开锁时长超时'],
    failure: ['set_open_time_failed', '配置蓝牙开锁时长失败'],
    unsupported: notSupported,
    returnFailures: true,
  })

export const getDeviceSignal = (device: Device) =>
  operate('getDeviceSignal', [device], {
    timeout: ['get_signal_value_timeout', '获取设备联网信号值超时'],
    failure: ['get_signal_value_failed', '获取设备联网信号值失败'],
    unsupported: ['no_support', '当前app不支持获取设备系统信息功能'],
  })

/** Sets how a narrow-band device keeps its connection. */
export const setNBNetworkSetting = (...args: Parameters<DeviceMethods['setNBNetworkSetting']>) =>
  operate('setNBNetworkSetting', args, {
    busy: ['configuration', '正在配置中'],
    success: ['successfully_configured', '配置成功'],
    timeout: ['timeout_configured', '配置超时'],
    failure: ['failed_configured', '配置失败，错误码：'],
    unsupported: ['no_support', '当前app不支持配置联网模式功能'],
  })

/**
 * Reads the SIM data of a cellular device, whose record must also hold `controlWay` 1, `eKey` and `devType`. Without
 * `showUi` the user is told only if the app lacks this function.
 */
export const getSimstatus = (device: Device, showUi = false) =>
  operate('getSimstatus', [device], {
    unsupported: ['no_support', '当前app不支持获取sim卡信息功能'],
    withoutBluetoothPrompts: !showUi,
    ...(showUi && {
      busy: ['card_reading', ''],
      success: ['acquire_success', '获取成功'],
      timeout: ['get_timeout', '获取sim卡信息超时'],
      failure: ['get_fail', '获取sim卡信息失败，错误码：'],
      wording: (failure, meaning, code) => `${failure}${meaning}--${code}`,
    }),
  })

/** The Wi-Fi networks around the phone, the strongest first. */
export async function getWifiList() {
  const answer = await whileLoading(bluetoothPlugin.ask('getWifiList', []))
  if (!answer) {
    $showToast($t('does_not_support_wifi_search_function', '当前app不支持wifi搜索功能'))
    return
  }
  const { data } = answer
  if (Array.isArray(data) && data.length) data.sort((one, other) => other.level - one.level)
  else if (Array.isArray(data) && androidVersion() >= 6)
    $showToast($t('cannot_scan_any_wifi_location', '扫描不到任何wifi，请确保定位权限开启'))
  else $showToast($t('cannot_scan_any_wifi', '扫描不到任何wifi'))
  return answer
}
