// A door device, as the server lists it for those who install and maintain it. The record contains the device's keys:
// pass it to other pages with `openPage(path, { devObj })`, but never log it or put it into an address.
import { textLines } from '@/common/format'
import { onShow, readRecord, useClosePage, useQuery } from '@/navigation'
import type { Device } from '@/platform/makerPlugins'
import { request, load } from '@/request'
import { isListed, isStillListed } from './deviceList'

/** Values of `category` that the pages treat differently. The texts `devType…` name these and all others. */
export const [unit, readerHead, lock] = [0, 7, 9]

export interface DeviceRecord extends Device {
  deviceId: string | number
  devSn: string
  devName?: string
  /** The place where the device is installed. */
  fullName?: string
  modelName?: string
  /** `unit`, `readerHead`, `lock` or another one. */
  category?: number
  deviceModelValue?: number
  devMac?: string
  appEkey?: string

  /** 0: offline. */
  connectionStatus?: number
  /** The door's relay. 0: normally closed, 1: normally open, -1: not set. */
  accRelayStatus?: number
  /** Signal strength in the last scan. */
  RSSI?: number

  /** 0: the device has no network. */
  isSupportNetwork?: number
  /** A digit for each type of network that the device supports. 2: Wi-Fi. */
  supportNetworkType?: string
  isSupportSipVideo?: number
  iotServerIp?: string
  iotServerPort?: string | number
  /** 1: the app can upgrade the firmware. */
  isSupportBluetooth?: number
  isSupportOfflineBluetoothSendCard?: number
  isSupportFingerprint?: number
  isSupportGetNetSignal?: number
  isSupportWigan?: number | string

  /**
   * What happens when a card is held to the device. 0: nothing. 1: depending on its mode, the device adds or deletes
   * the card. 2: the phone receives the card number.
   */
  btCardAddType?: number
  /** 1: the device's cards are a blacklist. */
  isBtCardAddBlacklist?: number
  /** In seconds. */
  accKeepOpenTs?: number
  wiegandValue?: string
  accDoorNo?: string | number
  doorNo?: string | number
  cardAccMifareSection?: string | number
  cardMifareSecretKey?: string

  isBindOwner?: number
  /** 1: the installation is complete. */
  isCompleted?: number
  buildingId?: string | number
  buildingName?: string
  roomId?: string | number
  /** Joined with ",". */
  roomIds?: string
}

/** Names the device in questions and late messages. The serial tells devices of one name apart. */
export const nameOf = ({ devName, devSn }: DeviceRecord) => textLines(devName, devSn)

/** The device with which the page was opened. If the user may no longer maintain it, the page closes. */
export function useDevice() {
  const { devObj, dev, source } = useQuery()
  const device = readRecord<DeviceRecord>(devObj ?? dev)!
  const closePage = useClosePage()
  const isOwnLock = source === '1'
  if (!device || isOwnLock) return device
  // The page and the list contain the device's keys, and a user who no longer works here may have left them open.
  onShow(async (returns) => {
    if ((returns || !isListed(device)) && !(await isStillListed(device))) closePage()
  })
  return device
}

/** The server's copy of a device's settings. */
export interface StoredSettings {
  accCardType?: number | string
  accCardVerifyType?: number | string
  /** 1: on, 2: off. */
  accCardAntiCopy?: number
  accRelayStatus?: number
  accWgOutCardMode?: number | string
  accWgOutEndian?: number | string
  accVirtualCard?: string
  accReaderType?: number | string
}

export const fetchSettings = ({ deviceId: id }: DeviceRecord) =>
  load<StoredSettings>('/devDevice/app/getById', { id })

/** Sends the server the settings that the device has accepted. */
export const storeSettings = ({ deviceId: id }: DeviceRecord, settings: StoredSettings) =>
  request('/devDevice/app/uploadConfigureParam', { id, ...settings }, { isShowLoading: false })
