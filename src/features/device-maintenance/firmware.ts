// The firmware that the server offers for a device, and how it gets there.
import { $sdkUtil } from '@/common/sdkUtil'
import { upgradeCodes } from '@/platform/makerPlugins'
import { wait } from '@/platform/wait'
import { webAddress } from '@/platform/webFrame'
import { request, load } from '@/request'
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
  /** 0: the phone sends the package. Otherwise, the device downloads it. */
  blueUpgradeMethod: number
}

export const fetchFirmware = (
  { devSn }: DeviceRecord,
  versionNum: string,
  modelValue: unknown,
  source = '',
) =>
  load<Firmware[]>('/platDevFirmware/app/listByDevSn', {
    devSn,
    versionNum,
    modelValue,
    source,
    isShowLoad: false,
  })

/** Tells the server which firmware was sent to the device. */
export const reportUpgrade = ({ deviceId: devId }: DeviceRecord, { id: firmwareId }: Firmware) =>
  request('/devDevice/app/upgradeDev', { devId, firmwareId, isShowLoad: false }, { isShowLoading: false })

/** Devices report their version without the "V" with which the server's versions begin. */
export const isVersion = ({ versionNum }: Firmware, reported = '') =>
  versionNum === reported || versionNum === `V${reported}`

/** The address of the package, if it uses HTTPS or is on one of our own servers. Others could be tampered with. */
export function trustedPackageAddress({ packagePath }: Firmware) {
  const address = packagePath?.includes('/') ? webAddress(packagePath) : undefined
  if (!address) return
  const { fileServer } = uniEnvConfigParams
  const isNamed = isOwnServer(address) || (fileServer && address.startsWith(`${fileServer}/`))
  return address.startsWith('https:') || isNamed ? address : undefined
}

// From this percentage on, the device has the whole package, so don't send it again.
const nearlyAll = 99

export interface TransferProgress {
  progress: number
  /** The device's own text about the transfer. */
  message: string
  isRetry: boolean
}

// `lost`: the connection broke. `failed`: the user has been told why.
const sendOnce = (device: DeviceRecord, file: string, transfer: TransferProgress) =>
  new Promise<'sent' | 'lost' | 'failed'>((resolve) => {
    const sending = $sdkUtil.upgradeDevice(device, file, ({ errorCode, data, msg }) => {
      if (errorCode === upgradeCodes.progress) transfer.progress = Number(data?.progress ?? 0)
      else if (errorCode === upgradeCodes.message) transfer.message = msg ?? ''
      else if (errorCode === upgradeCodes.disconnected && transfer.progress < nearlyAll) resolve('lost')
      if (errorCode === 0 || transfer.progress >= 100) resolve('sent')
    })
    void sending.then(() => resolve('failed'))
  })

let isUnderWay = false

/** Sends the package over Bluetooth, again if the connection breaks. Returns whether the device has received it. */
export async function sendPackage(device: DeviceRecord, file: string, transfer: TransferProgress) {
  isUnderWay = true
  let end = await sendOnce(device, file, transfer)
  if (end === 'lost') {
    Object.assign(transfer, { isRetry: true, progress: 0 })
    await wait(2000)
    end = await sendOnce(device, file, transfer)
  }
  isUnderWay = false
  return end === 'sent'
}

/** Whether a package is being sent, even if the user has left that page. */
export const isSendingPackage = () => isUnderWay
