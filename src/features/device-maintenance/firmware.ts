// The firmware that the server offers for a device, and its way there.
import { $sdkUtil } from '@/common/sdkUtil'
import { webAddress } from '@/platform/webFrame'
import { ask } from '@/request'
import { isOwnServer } from '@/request/headers'
import { uniEnvConfigParams } from '@/settings'
import type { DeviceRecord } from './device'

export interface Firmware {
  id: string | number
  versionNum: string
  /** The version's full name. */
  name?: string
  updateContent?: string
  packagePath: string
  /** 0: the phone sends it; else the device fetches it itself. */
  blueUpgradeMethod: number
}

export const fetchFirmware = (
  { devSn }: DeviceRecord,
  versionNum: string,
  modelValue: unknown,
  source = '',
) =>
  ask<Firmware[]>(
    '/platDevFirmware/app/listByDevSn',
    { devSn, versionNum, modelValue, source, isShowLoad: false },
    { isShowLoading: false },
  )

/** Tells the server which firmware the device has been sent. */
export const reportUpgrade = ({ deviceId: devId }: DeviceRecord, { id: firmwareId }: Firmware) =>
  ask('/devDevice/app/upgradeDev', { devId, firmwareId, isShowLoad: false }, { isShowLoading: false })

/** Devices leave out the "V" that the server's versions begin with. */
export const isVersion = ({ versionNum }: Firmware, reported = '') =>
  versionNum === reported || versionNum === `V${reported}`

/** The address of a package, or nothing where the phone can't trust it. */
export function packageAddress({ packagePath }: Firmware) {
  const address = packagePath?.includes('/') ? webAddress(packagePath) : undefined
  if (!address) return
  const { fileServer } = uniEnvConfigParams
  const isNamed = isOwnServer(address) || (fileServer && address.startsWith(`${fileServer}/`))
  return address.startsWith('https:') || isNamed ? address : undefined
}

const lost = -2
const progressCode = 2
const messageCode = 3
/** From here on the device has what it needs. */
const nearlyAll = 99

export interface Transfer {
  progress: number
  /** What the device says. */
  message: string
  isRetry: boolean
}

/** How far a transfer came: to its end, to a lost connection, or to what else the user has been told. */
const sendOnce = (device: DeviceRecord, file: string, transfer: Transfer) =>
  new Promise<'sent' | 'lost' | 'failed'>((resolve) => {
    const sending = $sdkUtil.upgradeDevice(device, file, ({ errorCode, data, msg }) => {
      if (errorCode === progressCode) transfer.progress = Number(data?.progress ?? 0)
      else if (errorCode === messageCode) transfer.message = msg ?? ''
      else if (errorCode === lost && transfer.progress < nearlyAll) resolve('lost')
      if (errorCode === 0 || transfer.progress >= 100) resolve('sent')
    })
    void sending.then(() => resolve('failed'))
  })

let isUnderWay = false

/** Sends the package over Bluetooth, a second time when the connection is lost. True when the device has it. */
export async function sendPackage(device: DeviceRecord, file: string, transfer: Transfer) {
  isUnderWay = true
  let end = await sendOnce(device, file, transfer)
  if (end === 'lost') {
    Object.assign(transfer, { isRetry: true, progress: 0 })
    await new Promise((resolve) => setTimeout(resolve, 2000))
    end = await sendOnce(device, file, transfer)
  }
  isUnderWay = false
  return end === 'sent'
}

/** Also one whose page has been left. */
export const isUpgrading = () => isUnderWay
