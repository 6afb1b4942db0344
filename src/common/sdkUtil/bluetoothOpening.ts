// Opening doors over Bluetooth: scan, sort the user's doors by signal, open the nearest.
import { $fetchDevList, keptDoors } from '@/common/doors'
import { $isEmpty, byStrongestSignal, outOfRange } from '@/common/format'
import { $t } from '@/locale'
import { $showToast, markPage, showModal, whileLoading } from '@/navigation'
import { isOpenedFromOutside } from '@/platform/app'
import type { AdapterFailure } from '@/platform/bluetoothAdapter'
import { bluetoothPlugin, errorCodes, type PluginAnswer, type ScannedDevice } from '@/platform/makerPlugins'
import { playSound } from '@/platform/sound'
import { appVisible } from '@/platform/visibility'
import { $editUserInfo, $getAppInfo, $getUserInfo, currentCommunity, markUser, type Door } from '@/records'
import { load, noAnswer } from '@/request'
import { uniEnvConfigParams } from '@/settings'
import { meaningOf } from './deviceOperation'
import {
  nearbyPermissionText,
  androidVersion,
  bluetoothFailure,
  iosVersionAbove,
  mayReachDevices,
  remindOfLocation,
} from './readiness'

/** Replaces the answer if the installed app lacks the method. */
const unsupported = { errorCode: errorCodes.failed, data: undefined }

/** Tells the user why the operation ends. */
function refuse(text: string): undefined {
  $showToast(text)
}

/** If the plug-in doesn't answer, the scan ends 5 s late. */
async function scan(scanTime: number): Promise<PluginAnswer<ScannedDevice[]>> {
  const answer = await bluetoothPlugin.ask('blueToothScanDevice', [scanTime], scanTime + 5000)
  const { errorCode, data } = answer ?? unsupported
  return { errorCode, data: data ?? [] }
}

const noDeviceText = () => $t('location', '没有扫描到任何设备，请打开定位权限，靠近设备再重试')

const refusedScanTexts: Record<number, () => string> = {
  [errorCodes.scansTooOften]: () => $t('frequent', '扫描过于频繁'),
  [errorCodes.nothingFound]: noDeviceText,
}

/** All devices in range, the strongest signal first. */
export async function bluetoothScanNearDevice(scanTime: number, showUi = false) {
  if (!(await mayReachDevices())) return
  void remindOfLocation()
  const { errorCode, data } = await (showUi ? whileLoading(scan(scanTime)) : scan(scanTime))
  if (errorCode === 0) {
    if (data.length || !showUi || androidVersion() < 6) return data.sort(byStrongestSignal)
    $showToast(noDeviceText())
  } else if (showUi) $showToast(refusedScanTexts[errorCode]?.() ?? `${$t('scan_fail')}${errorCode}`)
}

/** All devices in range, the strongest signal first; none if the scan fails. Asks and shows the user nothing. */
export async function silentScanning(scanTime: number) {
  const { errorCode, data } = await scan(scanTime)
  return errorCode === 0 ? data.sort(byStrongestSignal) : []
}

interface Scan {
  nearField: boolean
  scanTime: number
  showUi: boolean
  /** Shown while the scan runs. */
  busyText?: string
}

/**
 * Scans, and sorts the doors by their signal, the strongest first. Returns `undefined` if none of them may open.
 * `listDoors` is asked again after the scan.
 */
async function sortBySignal(listDoors: () => Door[], { nearField, scanTime, showUi, busyText }: Scan) {
  if (!listDoors().length) return refuse($t('no_dev', '暂无绑定设备'))
  if (!(await mayReachDevices())) return
  if (showUi) void remindOfLocation()
  const scanning = scan(scanTime)
  const { errorCode, data } = await (busyText ? whileLoading(scanning, busyText) : scanning)
  if (errorCode !== 0) {
    if (showUi)
      $showToast(
        refusedScanTexts[errorCode]?.() ??
          (meaningOf(errorCode) || `${$t('scan_fail', '扫描失败，')}(${errorCode})`),
      )
    return
  }
  if (!data.length && androidVersion() >= 6) {
    if (showUi && !nearField) $showToast(noDeviceText())
    return
  }
  const signals = (door: Door) =>
    data
      .filter(({ devSn }) => devSn.replace(/\D/g, '') === door.devSn)
      .map(({ RSSI }) => RSSI)
      .sort((one, other) => one - other)
  const doors = listDoors()
  // A scan may report a door many times, and a single signal may be far too weak: take the median.
  for (const door of doors) door.RSSI = signals(door)[(signals(door).length - 1) >> 1] ?? outOfRange
  const nearest = doors.sort(byStrongestSignal)[0]!
  // Another device may send weak signals in the nearest door's name, so that a farther door opens. Refuse if another
  // door was heard more than 20 dB stronger: the signals of a single door vary less.
  if (doors.some((door) => door.devSn !== nearest.devSn && signals(door).at(-1)! > nearest.RSSI! + 20))
    return showUi ? refuse($t('please_select_device', '请选择设备')) : undefined
  return doors
}

/** Sorts the given list itself, the strongest signal first, and sets each `RSSI`: `outOfRange` if the door wasn't found. */
export async function bluetoothScanDevice(doors: Door[], nearField = false, scanTime = 1000, showUi = true) {
  if (!(await bluetoothFailure(false))) return sortBySignal(() => doors, { nearField, scanTime, showUi })
}

/** `errCode` 0: the door is open. */
interface OpenResult {
  errCode: number
  errMsg: string
}

interface OpenOptions {
  nearField?: boolean
  showUi?: boolean
  /** Whether the user is still on the page. On another one, no loading indicator blocks them. */
  isHere?: boolean
}

async function open(
  door: Door,
  { nearField = false, showUi = true, isHere = true }: OpenOptions = {},
): Promise<OpenResult | undefined> {
  door.keyType = door.ekeyType
  if (nearField && openedJustNow(door)) return

  const showsBusy = !nearField && showUi && isHere
  const opening = bluetoothPlugin.ask('blueToothOpenDoor', [door], 25000)
  const answer = showsBusy ? whileLoading(opening, $t('open_door', '正在开门...'), true) : opening
  const { errorCode } = (await answer) ?? unsupported

  if (errorCode === 0) {
    $editUserInfo({ openNearFieldDevSn: door.devSn, openNearFieldTime: Date.now() })
    openDoorAduioPlay()
    const errMsg = nearField ? $t('open_success_near_field', '近场开门成功') : $t('open_success', '开门成功')
    return { errCode: 0, errMsg }
  }
  const errMsg = openingFailureText(errorCode, nearField)
  const name = door.doorName ?? door.devName
  if (showUi) $showToast(name && errorCode !== errorCodes.busy ? `${name} - ${errMsg}` : errMsg)
  return { errCode: errorCode, errMsg }
}

/** In near-field mode the phone stays near the door that it has opened: don't open that one again for a while. */
function openedJustNow({ devSn }: Door) {
  const { openNearFieldDevSn, openNearFieldTime, openingIntervalTimeSameDevice = 0 } = $getUserInfo() ?? {}
  return (
    openNearFieldDevSn === devSn &&
    !!openNearFieldTime &&
    Date.now() - openNearFieldTime < openingIntervalTimeSameDevice * 1000
  )
}

function openingFailureText(code: number, nearField: boolean) {
  if (code === errorCodes.busy) return $t('dev_need_wait', '设备正在处理数据，请稍后再试')
  const known = {
    [errorCodes.wrongKey]: $t('devkey_error', 'devKey检测错误'),
    [errorCodes.timedOut]: $t('connect_timeout', '通信连接超时'),
  }[code]
  const hint = androidVersion() >= 12 ? `(${nearbyPermissionText('请检查附近的设备权限是否开启')})` : ''
  if (known) return known + hint
  const failed = nearField ? $t('open_fail_near_field', '近场开门失败') : $t('open_fail', '开门失败')
  return `${meaningOf(code) || failed}(code: ${code})`
}

/**
 * Opens one door and returns the result. With `showUi` the user is told of a failure. Returns `undefined` if the user
 * hasn't allowed the app to see nearby devices.
 */
export async function bluetoothOpenDoor(
  door: Door,
  showUi = true,
): Promise<OpenResult | AdapterFailure | undefined> {
  const failure = await bluetoothFailure(true)
  if (failure) return failure
  if (await mayReachDevices()) return open(door, { showUi })
}

export interface OneKeyOptions {
  /** In ms. */
  scanTime: number
  isOpenNearField?: boolean
}

const noDoors = () => refuse($t('cannot_get_door', '无法获取绑定门禁'))
const tooFar = () => refuse($t('device_far', '设备距离太远，请靠近设备后重试'))

/**
 * Opens the nearest of the user's doors in the current community and returns it. Without `showUi` the app does so by
 * itself, not at a tap: the door then stays shut if a message or link has opened the app, or while it is hidden.
 */
export async function oclickOneKeyOpen(
  { scanTime, isOpenNearField: nearField = false }: OneKeyOptions,
  showUi = true,
): Promise<Door | undefined> {
  const isHere = markPage()
  const isSameUser = markUser()
  const communityId = currentCommunity()?.id
  if ($isEmpty(communityId) && showUi) return refuse($t('no_community_bind', '当前暂未绑定小区'))
  // The stored doors may be out of date: fetch the current ones while the phone scans.
  const fetching = $fetchDevList({ communityId, isShowLoading: false, hasCallback: true })
  const busyText = showUi ? $t('open_door', '正在开门...') : undefined
  if (!keptDoors(communityId)?.length) await (busyText ? whileLoading(fetching, busyText) : fetching)
  const doors = keptDoors(communityId)
  if (!doors || (!doors.length && showUi)) return isSameUser() ? noDoors() : undefined
  if (!$getAppInfo().bluetoothAdapterStatus && (await bluetoothFailure(showUi, askForBluetooth))) return
  // The sign-in has expired, and the user has just been told so.
  if (!isSameUser()) return
  // By the end of the scan, the server may have given or taken away doors, or the user may be signed out.
  const listDoors = () => keptDoors(communityId) ?? []
  const sorted = await sortBySignal(listDoors, { nearField, scanTime, showUi, busyText })
  if (!sorted) return
  const [nearest] = sorted
  if (!nearest) return showUi && isHere() ? noDoors() : undefined
  // A visitor at this door may have sent the message that the user has tapped, or the phone may be in a pocket.
  if (!showUi && (isOpenedFromOutside() || !appVisible.value)) return
  if (nearest.RSSI === outOfRange) return showUi ? tooFar() : undefined
  const result = await open(nearest, { nearField, showUi, isHere: isHere() })
  return result?.errCode === 0 ? nearest : undefined
}

const askForBluetooth = () =>
  showModal({
    content: iosVersionAbove(1200)
      ? $t('bluetooth_author', '请打开手机蓝牙，并打开设置-Hestrel-蓝牙进行授权')
      : $t('open_bluetooth', '请打开蓝牙'),
    confirmText: $t('confirm', '确认'),
    cancelText: $t('exit', '取消'),
  })

/**
 * Opens the nearest of the user's doors in all communities and returns it. In near-field mode, opens only a door within
 * the distance that the user has set, and returns nothing. No page uses it: see `oclickOneKeyOpen`.
 */
export async function bluetoothOneKeyOpenDoor(
  options: Partial<OneKeyOptions> & { isNetworkRequest?: boolean; isGetAll?: boolean },
): Promise<Door | undefined> {
  const { scanTime = 1000, isOpenNearField: nearField = false } = options
  if (!$getUserInfo()?.currentCommunity) return refuse($t('no_community_bind', '当前暂未绑定小区'))
  const busyText = nearField ? undefined : $t('open_door', '正在开门...')
  const reading = allDoors(options)
  const doors = await (busyText ? whileLoading(reading, busyText) : reading)
  const sorted = doors && (await sortBySignal(() => doors, { nearField, scanTime, showUi: false, busyText }))
  if (!sorted) return

  if (nearField) {
    const nearby = sorted.find(({ RSSI }) => Math.trunc(RSSI!) >= nearFieldThreshold())
    if (nearby) await open(nearby, { nearField: true })
    return
  }
  const nearest = sorted[0]!
  if (nearest.RSSI === outOfRange) return tooFar()
  const result = await open(nearest)
  return result?.errCode === 0 ? nearest : undefined
}

/** The weakest signal that counts as near, by the user's distance (50 to 100). If none is set, no door is near. */
function nearFieldThreshold() {
  const distance = Math.trunc(Number($getUserInfo()?.openDoorDistance ?? NaN))
  return Math.trunc(-60 - 0.8 * (distance - 50))
}

async function allDoors(options: object): Promise<Door[] | undefined> {
  const storedDoors = $getUserInfo()?.allDevList
  if (storedDoors?.length) return storedDoors
  const { code, data } = await load<Door[]>('/sqDoor/app/getDoorRole', { ...options }, { hasCallback: true })
  if (code !== noAnswer) return code === 0 && data ? data : []
  $showToast($t('cannot_get_door', '无法获取绑定门禁'))
}

/** Opens a door once if the phone is near it. Nothing in the app calls this. */
export async function bluetoothOpenDoorNearField() {
  if (await bluetoothFailure(false)) return
  await bluetoothOneKeyOpenDoor({ isNetworkRequest: false, isGetAll: false, isOpenNearField: true })
}

export const openDoorAduioPlay = () =>
  playSound(`${uniEnvConfigParams.fileServer}/app/default/other/open-door.wav`)
