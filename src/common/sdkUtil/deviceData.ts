// The data that a device stores: cards, fingerprints, firmware and the log of its openings.
import { $t } from '@/locale'
import { $showLoading, $showToast } from '@/navigation'
import { $showLog } from '@/platform/log'
import {
  bluetoothPlugin,
  errorCodes,
  upgradeCodes,
  hasMakerPlugins,
  type Device,
  type PluginAnswer,
} from '@/platform/makerPlugins'
import {
  failureText,
  markDevice,
  meaningAndFailure,
  notSupported,
  operate,
  textOf,
  type Text,
} from './deviceOperation'
import { addBluetoothOpenDoorRecord, filterOpenDoorType } from './openRecords'

/** Waits until the user holds a card to the device. Several card numbers are joined by ",". */
export const getSwipeAddCardno = (device: Device) =>
  operate('getSwipeAddCardno', [device], {
    busy: ['card_reading', '读卡中...'],
    timeout: ['card_read_timeout', '读取卡号超时，开卡失败'],
    failure: ['card_read_failed', '未读取到刷卡，开卡失败'],
    unsupported: ['no_support', '当前app不支持获取卡号功能'],
  })

/** `cards` are card numbers if `areNumbers` is true, otherwise a room's card rows from the server. */
export const writeCard = (
  device: Device,
  cards: readonly unknown[],
  areNumbers: boolean,
  showSuccess = false,
) =>
  operate('writeCard', [device, cards, areNumbers], {
    isLong: true,
    busy: ['card_writing', '正在写卡...'],
    success: showSuccess && ['write_card_success', '写卡成功'],
    timeout: ['write_card_timeout', '写卡超时'],
    failure: ['write_card_failed', '写卡失败'],
    wording: meaningAndFailure,
    unsupported: notSupported,
  })

/** Whether the device no longer has the card. */
export const isCardGone = (code: number) => code === 0 || code === errorCodes.noSuchCard

/** Deletes cards by their numbers, joined by ",". Returns the answer even if it failed. */
export const deleteCard = (device: Device, cardNumbers: string, showSuccess = false) =>
  operate('deleteCard', [device, cardNumbers], {
    isLong: true,
    busy: '',
    // If the user has mistyped the number, the card that they mean still opens the door.
    isSuccess: showSuccess ? undefined : isCardGone,
    success: showSuccess && ['delete_card_success', '删卡成功'],
    timeout: ['delete_card_timeout', '删卡超时'],
    failure: ['delete_card_failed', '删卡失败'],
    // The device doesn't tell which of several cards it lacks.
    wording: (failure, meaning, code) =>
      code === errorCodes.noSuchCard ? '有卡号不在设备上' : meaning || `${failure}(${code})`,
    unsupported: notSupported,
    returnFailures: true,
  })

export const cleanCard = (device: Device, showSuccess = false) =>
  operate('cleanCard', [device], {
    busy: '',
    success: showSuccess && ['clean_card_success', '清除卡数据成功'],
    timeout: ['clean_card_timeout', '清除卡数据超时'],
    failure: ['clean_card_failed', '清除卡数据失败'],
    unsupported: notSupported,
  })

export const getCardNumbersFromDevice = (device: Device) =>
  operate('getCardNumbersFromDevice', [device], {
    isLong: true,
    busy: '',
    timeout: ['read_dev_card_timeout', '读取设备卡号超时'],
    failure: ['read_dev_card_failed', '读取设备卡号失败'],
    wording: (failure, meaning, code) =>
      code === errorCodes.noCards ? $t('no_card', '暂无卡数据') : meaning || `${failure}(${code})`,
    unsupported: notSupported,
  })

/**
 * Starts or ends a mode in which the device adds, or deletes, each card that is held to it. Returns the answer even if
 * it failed.
 */
const swipeMode =
  (
    method:
      'swipeAddCardModel' | 'existSwipeCardAddModel' | 'swipeCardDeleteModel' | 'existSwipeCardDeleteModel',
    success: Text,
    timeout: Text,
    failure: Text,
  ) =>
  (device: Device, showSuccess = false) =>
    operate(method, [device], {
      success: showSuccess && success,
      timeout,
      failure,
      returnFailures: true,
    })

export const swipeAddCardModel = swipeMode(
  'swipeAddCardModel',
  ['swipe_add_card_model', '进入刷卡添卡模式，请刷卡'],
  ['swipe_add_card_timeout', '进入刷卡添卡模式超时'],
  ['swipe_add_card_failed', '进入刷卡添卡模式失败'],
)
export const existSwipeCardAddModel = swipeMode(
  'existSwipeCardAddModel',
  ['exit_swipe_add_card_model', '已退出刷卡添卡模式'],
  ['exit_swipe_add_card_timeout', '退出刷卡添卡模式超时'],
  ['exit_swipe_add_card_failed', '退出刷卡添卡模式失败'],
)
export const swipeCardDeleteModel = swipeMode(
  'swipeCardDeleteModel',
  ['swipe_delete_card_model', '进入刷卡删卡模式，请刷卡'],
  ['swipe_delete_card_timeout', '进入刷卡删卡模式超时'],
  ['swipe_delete_card_failed', '进入刷卡删卡模式失败'],
)
export const existSwipeCardDeleteModel = swipeMode(
  'existSwipeCardDeleteModel',
  ['exit_swipe_delete_card_model', '已退出刷卡删卡模式'],
  ['exit_swipe_delete_card_timeout', '退出刷卡删卡模式超时'],
  ['exit_swipe_delete_card_failed', '退出刷卡删卡模式失败'],
)

/** Registers a finger under the id that the server has given it. */
export async function deviceRegistFingerprint(device: Device, fingerprint: { id: string }) {
  let endEntry = () => {}
  const answer = await operate('deviceRegistFingerprint', [device, fingerprint], {
    busy: ['connecting', '正在连接中'],
    isLast({ errorCode }) {
      if (errorCode !== errorCodes.fingerExpected) return true
      endEntry()
      endEntry = $showLoading('录入中')
      return false
    },
    timeout: ['register_fingerprint_timeout', '登记指纹数据超时'],
    failure: ['register_fingerprint_failed', '登记指纹数据失败'],
    unsupported: ['no_support', '当前app不支持获取设备系统信息功能'],
  })
  endEntry()
  return answer
}

/** Returns the answer even if it failed. The caller tells the user the result. */
export const deleteFingerprints = (device: Device, ids: readonly string[]) =>
  operate('deleteFingerprints', [device, ids], {
    busy: ['deleting', '正在删除'],
    unsupported: ['no_support', '当前app不支持删除指纹'],
    returnFailures: true,
  })

/** Writes the server's fingerprint records to the device. */
export const syncFingerPrintToDevice = (device: Device, fingerprints: readonly unknown[], flag = false) =>
  operate('syncFingerPrintToDevice', [device, fingerprints, flag], {
    isLong: true,
    busy: ['synching', '正在同步...'],
    timeout: ['sync_fingerprint_timeout', '同步指纹数据超时'],
    failure: ['sync_fingerprint_failed', '同步指纹数据失败'],
    unsupported: ['no_support', '当前app不支持获取设备系统信息功能'],
  })

export const cleanFingerprints = (device: Device) =>
  operate('cleanFingerprints', [device], {
    busy: '',
    timeout: ['clean_fingerprint_timeout', '清空指纹数据超时'],
    failure: ['clean_fingerprint_failed', '清空指纹数据失败'],
    unsupported: '清空指纹方法不存在',
  })

/** Reads the identity card that lies on the device. The answer's `reqID` identifies the reading to the server. */
export const readEID = (device: Device) =>
  operate('readEID', [device], {
    busy: '',
    success: '获取身份证信息成功',
    timeout: '获取身份证信息超时',
    failure: '获取身份证信息失败',
    wording: (failure, _, code) => `${failure}（${code}）`,
    unsupported: '该APP不支持身份证读取功能',
    withoutBluetoothPrompts: true,
  })

/** Signs the door plug-in in to the server, after the user has signed in to the app. */
export async function bluetoothlogin(account: string, server: string, appId: string, appSecret: string) {
  if (!hasMakerPlugins) return
  const answer = await bluetoothPlugin.ask('loginServer', [{ server, appId, appSecret, account }])
  if (answer) $showLog('door plug-in signed in', answer.errorCode)
  else $showToast('当前app不支持蓝牙登录功能')
}

const upgradeTexts: Record<number, Text> = {
  [-1]: ['no_connect', '尚未连接设备'],
  [upgradeCodes.disconnected]: ['disconnect', '与设备断连'],
  [-3]: ['error', '错误'],
  [-4]: ['param_error', '参数错误'],
  [-5]: ['maybe_not_support', '蓝牙未打开，或不支持'],
  [-6]: ['upgrading', '正在升级'],
  [-7]: ['server_error', '服务错误'],
  [-8]: ['crc_failed', 'CRC校验失败'],
  [-9]: ['file_failed', '文件头部校验失败'],
  [-10]: ['out_storage_error', '外部存储错误'],
  [-11]: ['inside_storage_error', '内部存储错误'],
  [-12]: ['invalid_storage', '无效存储'],
  [-13]: ['app_abnormal', '应用异常'],
  [-15]: ['invalid_image_bank', '镜像库无效'],
  [-16]: ['invalid_image_header', '镜像头无效'],
  [-17]: ['invalid_image_size', '镜像文件大小无效'],
  [-18]: ['invalid_product_header', '无效产品信息头'],
  [-19]: ['same_firmware', '已是当前固件版本'],
  [-20]: ['cannot_read', '无法从外部存储设备读取'],
  [errorCodes.timedOut]: ['firmware_upgrade_timeout', '设备蓝牙固件升级超时'],
}

const underWay: number[] = [upgradeCodes.progress, upgradeCodes.message]

function showUpgrade(code: number, withDeviceName: (text: string) => string) {
  if (code === 0)
    $showToast(withDeviceName($t('firmware_upgrade_finish', '升级结束正在检测升级结果')), 'none', 8000)
  else if (upgradeTexts[code]) $showToast(withDeviceName(textOf(upgradeTexts[code])))
  else if (!underWay.includes(code))
    $showToast(withDeviceName(failureText(['firmware_upgrade_failed', '设备蓝牙固件升级失败'], code)))
}

/**
 * Sends a firmware file to the device over Bluetooth. `tell` gets every answer, with `upgradeCodes` while
 * the upgrade runs: the progress in percent, or a message in `msg`.
 */
export const upgradeDevice = (
  device: Device,
  file: string,
  tell: (answer: PluginAnswer<{ progress?: number }>) => void,
) => {
  const withDeviceName = markDevice(device)
  return operate('upgradeDevice', [device, file], {
    isLong: true,
    isLast(answer) {
      showUpgrade(answer.errorCode, withDeviceName)
      tell(answer as PluginAnswer<{ progress?: number }>)
      return !underWay.includes(answer.errorCode)
    },
    unsupported: notSupported,
    returnFailures: true,
  })
}

/** Makes the device download its firmware itself. Returns the answer even if it failed; the caller tells the user. */
export const deviceUpgradeByNetwork = (device: Device, address: string) =>
  operate('deviceUpgradeByNetwork', [device, address], { unsupported: notSupported, returnFailures: true })

/**
 * Sends the device's recent openings to the server, now or when the phone is online again. Shows the user nothing. If
 * the device doesn't keep records for the server, returns the device's answer instead.
 */
export async function getRecentOpenDoorRecordFromDevice(device: Device) {
  const answer = await operate('getRecentOpenDoorRecordFromDevice', [device], {
    withoutBluetoothPrompts: true,
  })
  if (Number(device.isSupportGetOpenDoorRecord) !== 1) return answer
  if (answer?.data?.length) await addBluetoothOpenDoorRecord(filterOpenDoorType(answer.data, device))
}

/** Reads all openings that the device has recorded. */
export const getOpenDoorRecordFromDevice = (device: Device) =>
  operate('getOpenDoorRecordFromDevice', [device], {
    isLong: true,
    busy: '',
    timeout: ['get_timeout', '获取所有开门记录超时'],
    failure: ['get_fail', '获取所有开门记录失败'],
    unsupported: ['no_support', '当前app不支持从设备获取所有开门记录功能'],
  })
