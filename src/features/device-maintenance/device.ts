// A door device as the server's list gives it to those who install and look after it. The record holds the device's
// keys: it goes from page to page with `openPage(path, { devObj })`, and neither to the log nor into an address.
import { usePoll } from '@/components'
import { onShow, readRecord, useClosePage, useQuery, whileLoading } from '@/navigation'
import type { Device } from '@/platform/makerPlugins'
import { ask } from '@/request'
import { isListed, isListOld, isStillListed } from './deviceList'

/** Kinds of devices that the pages tell apart, by `category`; the texts `devType…` name them and all others. */
export const [unit, readerHead, lock] = [0, 7, 9]

export interface DeviceRecord extends Device {
  deviceId: string | number
  devSn: string
  devName?: string
  /** Where it is installed. */
  fullName?: string
  modelName?: string
  /** See `unit`. */
  category?: number
  deviceModelValue?: number
  devMac?: string
  appEkey?: string

  /** 0: offline. */
  connectionStatus?: number
  /** The door's relay: 0 normally closed, 1 normally open, -1 not set. */
  accRelayStatus?: number
  /** Signal strength, once a scan has been made. */
  RSSI?: number

  /** 0: the device has no network. */
  isSupportNetwork?: number
  /** Digits, one for each kind of network; 2 is Wi-Fi. */
  supportNetworkType?: string
  isSupportSipVideo?: number
  iotServerIp?: string
  iotServerPort?: string | number
  /** 1: its firmware can be upgraded. */
  isSupportBluetooth?: number
  isSupportOfflineBluetoothSendCard?: number
  isSupportFingerprint?: number
  isSupportGetNetSignal?: number
  isSupportWigan?: number | string

  /** What a card held to it does: 0 nothing, 1 what the mode of the device says, 2 the phone gets its number. */
  btCardAddType?: number
  /** 1: its cards are those that don't open. */
  isBtCardAddBlacklist?: number
  /** In seconds. */
  accKeepOpenTs?: number
  wiegandValue?: string
  accDoorNo?: string | number
  doorNo?: string | number
  cardAccMifareSection?: string | number
  cardMifareSecretKey?: string

  isBindOwner?: number
  /** 1: its installation is complete. */
  isCompleted?: number
  buildingId?: string | number
  buildingName?: string
  roomId?: string | number
  /** Joined by ",". */
  roomIds?: string
}

/** The device that the page was opened with. */
export function useDevice() {
  const { devObj, dev, source } = useQuery()
  const device = readRecord<DeviceRecord>(devObj ?? dev)!
  const closePage = useClosePage()
  const isOwnLock = source === '1'
  if (!device || isOwnLock) return device
  // Who no longer works here may have left the page open, or the list: they hold the device's keys.
  async function look() {
    const answer = isStillListed(device)
    // Where no answer comes, an old list would serve until the time for it is over.
    if (!(await (isListOld() ? whileLoading(answer, '', true) : answer))) closePage()
  }
  onShow((returns) => (returns || !isListed(device) || isListOld()) && look())
  usePoll(() => isListOld() && look()).start(60_000)
  return device
}

/** What the server knows of a device's settings. */
export interface StoredSettings {
  accCardType?: number | string
  accCardVerifyType?: number | string
  /** 1 on, 2 off. */
  accCardAntiCopy?: number
  accRelayStatus?: number
  accWgOutCardMode?: number | string
  accWgOutEndian?: number | string
  accVirtualCard?: string
  accReaderType?: number | string
}

export const fetchSettings = ({ deviceId: id }: DeviceRecord) =>
  ask<StoredSettings>('/devDevice/app/getById', { id }, { isShowLoading: false })

/** Tells the server what the device has taken. */
export const storeSettings = ({ deviceId: id }: DeviceRecord, settings: StoredSettings) =>
  ask('/devDevice/app/uploadConfigureParam', { id, ...settings }, { isShowLoading: false })
