// Opens doors over the phone's own Bluetooth, without the maker's plug-ins, for guests who have booked a room online.
// Residents' doors open through `$sdkUtil`. Every function resolves with a result, also when it fails; none throws.
import { byStrongestSignal, outOfRange } from '@/common/format'
import { iosVersionAbove } from '@/common/sdkUtil/readiness'
import { isIos } from '@/common/sdkUtil/start'
import { $showToast, whileLoading } from '@/navigation'
import { connectDevice, scanNearby, type BluetoothConnection } from '@/platform/bluetooth'
import { openAdapter } from '@/platform/bluetoothAdapter'
import { $showLog } from '@/platform/log'
import { wait } from '@/platform/wait'
import { exchange, phoneFailure, type Result } from './conversation'
import { openFrame, type DoorKeys } from './frames'
import { addOpenEvent } from './server'

export type { Result } from './conversation'
export { login, reportOpening } from './server'
export { lockFrames, notYet, sendToLock, type LockGuest, type RoomLock } from './roomLock'

export interface FoundDoor {
  deviceId: string
  /** The serial number, as the device advertises it. */
  name: string
  devSn: string
  RSSI: number
}

/** A door record of the server. */
export interface DoorRequest extends DoorKeys {
  devSn?: string
  /** The phone's own id for the device. Without it, a scan finds the device by `devSn` and sets the id here. */
  deviceId?: string
  bluetoothDeviceId?: string
  RSSI?: number
}

const scanTime = 1500
const doorService = /FEF5|5CB8/i
const unknownSignal = 127

/** Error codes for Bluetooth that is off or forbidden. The user has already been told what to do. */
export const bluetoothOff = [11, 12]

/** Every door device in range, the strongest signal first. */
export async function scanDevices(): Promise<Result & { data?: FoundDoor[] }> {
  if (await openAdapter()) {
    const mayBeForbidden = iosVersionAbove(120)
    const errMsg = mayBeForbidden
      ? '请打开手机蓝牙，并打开设置-Hestrel-允许“Hestrel”访问蓝牙，再关闭Hestrel，重新打开'
      : '初始化蓝牙失败，请打开手机蓝牙，再关闭Hestrel，重新打开'
    $showToast(errMsg, 'none', 5000)
    return { errCode: mayBeForbidden ? 11 : 12, errMsg }
  }
  try {
    const data = (await scanNearby(scanTime)).flatMap(({ deviceId, name, localName, RSSI, services }) => {
      const [, devSn] = (isIos() && name.includes('1234567890') ? localName : name).split('-')
      if (devSn === undefined || RSSI === unknownSignal) return []
      return services.filter((id) => doorService.test(id)).map(() => ({ deviceId, name: devSn, devSn, RSSI }))
    })
    return { errCode: 0, errMsg: 'ok', data: data.sort(byStrongestSignal) }
  } catch (error) {
    $showLog('no scan', String(error), '【SDK扫描】')
    return { errCode: 13, errMsg: '开始搜寻附近的蓝牙外围设备失败' }
  }
}

const timeLimit = 22500

interface Attempt {
  isOver: boolean
  connection?: BluetoothConnection
}

export async function openDoor(door: DoorRequest): Promise<Result> {
  const start = Date.now()
  const attempt: Attempt = { isOver: false }
  const timeout = wait(timeLimit).then(() => ({ errCode: 15, errMsg: '设备没响应，请重试' }))
  const result = await Promise.race([findAndOpen(door, attempt), timeout])
  attempt.isOver = true
  void attempt.connection?.disconnect()
  $showLog(result.errMsg, `${Date.now() - start} ms`, '【SDK开门】')
  if (result.errCode === 0 && door.devSn) void addOpenEvent(door.devSn)
  return result
}

async function findAndOpen(door: DoorRequest, attempt: Attempt): Promise<Result> {
  if (!door.ekey && !door.miniEkey) return { errCode: 18, errMsg: 'ekey不能为空' }
  let deviceId = (door.deviceId || door.bluetoothDeviceId || '').trim()
  let isFound = false
  while (true) {
    if (!deviceId) {
      const { data, ...failure } = await scanDevices()
      // The attempt has timed out, and the user may have started a new one.
      if (!data || attempt.isOver) return failure
      const found = data.find(({ name }) => name === door.devSn)
      if (!found) {
        $showToast('设备不在附近')
        return { errCode: 17, errMsg: '设备不在附近' }
      }
      deviceId = door.deviceId = found.deviceId
      isFound = true
    }
    try {
      return await openAt(deviceId.toUpperCase(), openFrame(door), attempt)
    } catch (error) {
      // Don't scan again: from the sixth scan in 30 s on, Android finds nothing.
      if (isFound) await wait(scanTime)
      if (attempt.isOver) return phoneFailure(error, 'createBLEConnection fail')
      if (isFound) continue
      // The given id may be out of date: scan for the device.
      delete door.deviceId
      deviceId = ''
    }
  }
}

/** Throws if the phone can't connect to the device. */
async function openAt(deviceId: string, frame: Uint8Array, attempt: Attempt) {
  const connection = await connectDevice(deviceId)
  attempt.connection = connection
  if (attempt.isOver) {
    void connection.disconnect()
    throw new Error('too late')
  }
  return exchange(connection, frame)
}

/** Opens the nearest of the given doors, and sorts them by signal strength. No page uses it. */
export async function oneKeyOpenDoor(doors: DoorRequest[] | undefined): Promise<Result> {
  if (!doors?.length) return { errCode: 101, errMsg: '权限设备列表为空' }
  return whileLoading(openNearest(doors), '正在开门')
}

async function openNearest(doors: DoorRequest[]): Promise<Result> {
  const { data, ...failure } = await scanDevices()
  if (!data) return failure
  if (!data.length) return { errCode: 102, errMsg: '设备不在附近' }
  for (const door of doors) {
    const device = data.find(({ name }) => name.replace(/\D/g, '') === door.devSn)
    door.RSSI = device?.RSSI ?? outOfRange
    door.bluetoothDeviceId = device?.deviceId ?? ''
  }
  const [nearest] = doors.sort(byStrongestSignal)
  return nearest!.RSSI === outOfRange
    ? { errCode: 103, errMsg: '设备距离太远，请靠近设备后重试' }
    : openDoor(nearest!)
}
