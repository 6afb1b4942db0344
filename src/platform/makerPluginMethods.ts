// The methods of the maker's plug-ins, with their arguments and the `data` of their answers. The names are the
// plug-ins' own, misspellings included.

/**
 * The codes of devices that the app treats specially. The texts `bt_error_code…` in `src/locale/texts/` explain most
 * codes to users. The intercom has its own: see `@/common/sdkUtil/intercom`.
 */
export const errorCodes = {
  wrongKey: 11,
  notSupported: 12,
  /** Only for `getCardNumbersFromDevice`. */
  noCards: 14,
  noSuchCard: 18,
  /** No answer in time. The device may have done what was asked nevertheless. */
  timedOut: 48,
  /** The user may put the finger on the reader. */
  fingerExpected: 56,
  notNearby: -106,
  /** This device is still working on another request. */
  busy: -107,
  scansTooOften: -112,
  /** The phone's location may be off. */
  nothingFound: -122,
  /** For a failure without a code of its own. */
  failed: -10000,
} as const

/** In the answers to `upgradeDevice`, these codes have another meaning than elsewhere. */
export const upgradeCodes = { progress: 2, message: 3, disconnected: -2 } as const

export interface PluginAnswer<Data = unknown> {
  /** 0: success; any other number: usually a failure, see `errorCodes`. */
  errorCode: number
  data: Data
  msg?: string
  /** The device's reason for refusing. Most pages show the text for the code instead. */
  errorMsg?: string
}

/**
 * In the shell, a method takes a record with the list `arguments`. It answers through its promise or, if it answers
 * several times, through the callback.
 *
 * Every answer is a `PluginAnswer`, even if the method has failed or returns nothing. The app takes an empty answer and
 * a rejected call for failures without a code. It waits for at least a minute, unless the method says otherwise.
 *
 * The app may call a method while others still run. It reads a door's log a few seconds after opening it, when the user
 * may already be opening the next door.
 */
type Method = (options: { arguments: unknown[] }, callback: (answer: unknown) => void) => unknown
export type Plugin = Record<string, Method | undefined>

/** The server's complete record of a door or device, by which the plug-in finds the device and opens it. */
export interface Device {
  devSn?: string
  devName?: string
  devMac?: string
  /** The keys. */
  ekey?: string
  devKey?: string
  appEkey?: string
  ekeyType?: number
  /** A copy of `ekeyType`, added only for opening a door. */
  keyType?: number
  /** 1: the device connects to a Wi-Fi network. */
  hardwarePlatform?: number
  /** 1: the device keeps a record of its openings. */
  isSupportGetOpenDoorRecord?: number
  // These three are added only for reading SIM data. `eKey` is a copy of `appEkey`.
  controlWay?: number
  eKey?: string
  devType?: number
}

export interface ScannedDevice {
  /**
   * The serial number, exactly as in the server's records: installers add new devices under it. Doors are also found if
   * there are other characters around its digits.
   */
  devSn: string
  /** Signal strength in dBm. */
  RSSI: number
}

export interface DeviceInformation {
  /** As the server's field `versionNum` names it, with or without its "V". */
  systemVersion?: string
  /** The battery level in percent. */
  electricity?: number | string
  devType?: number | string
  /** The plug-in answers 14 digits, year to second; `$sdkUtil` turns them into "YYYY-MM-DD hh:mm:ss". */
  deviceDate?: string
  controlWay?: number | string
  openDelay?: number | string
  signal?: number | string
  deviceDoorNo?: number | string
  maxContainer?: number | string
  mifareSector?: number | string
  sectorKey?: string
  regCardNums?: number | string
  regPhoneNums?: number | string
  serverIp?: string
  serverPort?: number | string
  wiegand?: number | string
  wifiName?: string
  wifiPwd?: string
}

export interface CommunicationParameters {
  /** If missing, the device stays in its network. Devices without Wi-Fi expect "40715926", also as the password. */
  wifiName?: string
  wifiPwd?: string
  /** The address of the server to which the device reports. */
  ipAddress?: string
  port?: string | number
}

/** Three empty texts reset the access point. */
export interface ApnSettings {
  apnName: string
  username: string
  password: string
}

export interface StaticAddress {
  staticIP: string
  subnetMask: string
  gateway: string
  dnsServer: string
  /** Despite its name, 1 for a fixed address and 0 for DHCP. */
  dhcpEnable: 0 | 1
}

export interface WifiNetwork {
  SSID: string
  level: number
}

export interface SimStatus {
  model_name?: string
  model_sn?: string
  /** 1: in order. The same goes for `card_status`. */
  model_status?: string | number
  card_status?: string | number
  iccid?: string
  /** The id of the radio cell. */
  community_id?: string
  /** The id of the base station. */
  lac_idlac?: string
}

/** One entry of a device's log. */
export interface OpeningLogEntry {
  /** 1 Bluetooth, 2 card, 3 password, 4 remote, 5 touch, 6 fingerprint, 7 QR code, 8 fixed password, 9 identity card. */
  type: number
  /** 0: opened. */
  result: number | string
  /** 14 digits, year to second. */
  date: string | null
  /** The card's number or the fingerprint's id. */
  cardno?: string
  password?: string
  identity?: string
}

/**
 * Device maintenance calls new methods with `askDeviceAndShowResult`. Add an operation to `$sdkUtil` only if other
 * features need it, if the app should ask the user to switch Bluetooth on, or if "操作成功" is the wrong text.
 */
export interface DeviceMethods {
  /** Prepares `readEID`. The app calls both only on Android. */
  initEID(): void
  initBluetooth(): void
  /** Like `loginVPhoneServer`, called only when the user signs in to the app. */
  loginServer(signIn: { server: string; appId: string; appSecret: string; account: string }): void

  /** Scans for `scanTime` ms, and answers within 5 s after that. */
  blueToothScanDevice(scanTime: number): ScannedDevice[]
  /** Answers within 25 s. After that, the app tells the user that the door hasn't answered. */
  blueToothOpenDoor(door: Device): void

  configWifi(device: Device, parameters: CommunicationParameters): void
  setServerIP(device: Device, parameters: CommunicationParameters): void
  /** The device joins this network. */
  configHostWifi(device: Device, wifiName: string, wifiPwd: string): void
  /**
   * Android only. Answers each network once, without hidden ones. The plug-in itself asks for the location permission
   * that this needs. If the user refuses, the list is empty.
   */
  getWifiList(): WifiNetwork[]
  setAPNSetting(device: Device, parameters: ApnSettings): void
  getAPNSetting(device: Device): ApnSettings
  getDeviceConfig(device: Device): DeviceInformation
  /** `devId` is the door's number. The key has 12 hexadecimal digits, all else is decimal. */
  setReadSectorKey(
    device: Device,
    parameters: { devId: string | number; mifareSector: string | number; sectorKey: string },
  ): void
  setDeviceStaticIP(device: Device, parameters: StaticAddress): void
  /** Changes the fixed password that opens the door. `oldPwd` is empty if there is none yet. */
  modifyPwd(device: Device, parameters: { oldPwd: string; newPwd: string }): void
  /** `time` is the local time as 14 digits, year to second, and the weekday from 01 (Monday) to 07. */
  syncDeviceTime(device: Device, time: string): void
  resetDeviceConfig(device: Device): void
  rebootDevice(device: Device): void
  /**
   * `controlWay` 0: the device unlocks the door for `openDelay` seconds, 1: manual control. `wiegandValue` is the number
   * of bits; if it's empty, the device keeps its own.
   */
  setDeviceConfig(
    device: Device,
    parameters: { controlWay?: number; openDelay?: number; wiegandValue?: number | string },
  ): void
  getDeviceSignal(device: Device): { signal: number | string }
  /** The lock wakes up by a touch (`mode` 0) or a password (1), and by itself every `hbi` hours. */
  setNBNetworkSetting(
    device: Device,
    parameters: { mode: number; hbi: number; retryCount: number; tcni: number },
  ): void
  getSimstatus(device: Device): SimStatus

  /** Waits until the user holds a card to the device. Several card numbers are joined by ",". */
  getSwipeAddCardno(device: Device): { cardNo: string; cardType: string | number }
  /**
   * Adds to the device those cards that it lacks: numbers if `areNumbers` is true, otherwise the records of the server's
   * operation `getSyncCardDataList`. There may be none.
   */
  writeCard(device: Device, cards: readonly unknown[], areNumbers: boolean): void
  /**
   * Card numbers are joined by ",". If the device lacks some of them, it deletes the others, and the answer is
   * `noSuchCard`.
   */
  deleteCard(device: Device, cardNumbers: string): void
  cleanCard(device: Device): void
  getCardNumbersFromDevice(device: Device): { cardNo: string[]; cardNum: number }
  // In these two modes, the device adds or deletes each card that is held to it. "exist" ends them, and succeeds even if
  // they are off.
  swipeAddCardModel(device: Device): void
  existSwipeCardAddModel(device: Device): void
  swipeCardDeleteModel(device: Device): void
  existSwipeCardDeleteModel(device: Device): void

  /** Answers twice: `fingerExpected` when the user may put the finger on the reader, then the result. */
  deviceRegistFingerprint(device: Device, fingerprint: { id: string }): void
  /** Each fingerprint has two ids in the list. It's no failure if the device knows only one of them. */
  deleteFingerprints(device: Device, ids: readonly string[]): void
  /**
   * Android only. Takes the records, if any, of the server's operation `getSyncFingerprintDataList`, with `identity` as
   * JSON text. `flag` is always false.
   */
  syncFingerPrintToDevice(device: Device, fingerprints: readonly unknown[], flag: boolean): void
  cleanFingerprints(device: Device): void
  /** Reads the identity card that lies on the device. `reqID` identifies the reading to the server. */
  readEID(device: Device): { reqID: string }

  /**
   * Sends the device the firmware from the path `file`. Answers many times: with `upgradeCodes` while it runs, 0 at the
   * end. The text of a `message` is in `msg`. `progress` is in percent; 5 s after 100, the device must have restarted,
   * as the app then reads its new version. After `disconnected`, the app calls the method once more.
   */
  upgradeDevice(device: Device, file: string): { progress?: number }
  deviceUpgradeByNetwork(device: Device, address: string): void
  /** Only the openings that no phone has read yet: the app sends all of them to the server. */
  getRecentOpenDoorRecordFromDevice(device: Device): OpeningLogEntry[]
  getOpenDoorRecordFromDevice(device: Device): OpeningLogEntry[]

  /**
   * Card types: 1 A, 2 B, 3 both. Methods: 1 card number, 2 number or sector key, 3 number and sector key, 4 CPU card,
   * 5 SIM card, 6 CPU or SIM card, 7 card number, CPU or SIM card.
   */
  getCardTypeVerifyType(device: Device): { card_type: number | string; verification_method: number | string }
  setCardTypeVerifyType(device: Device, cardType: number, method: number): void
  enableAntiCopy(device: Device, on: boolean): void
  /**
   * Answers `ecl`, `lac_id`, `cid_id`, `earfcn`, `earfcn_offset`, `rssi`, `tx_pwr`, `rsrq`, `snr`, `rsrp` and `pci`. 0
   * means unknown, except for `ecl`.
   */
  getNBParamInfo(device: Device): Record<string, string | number>
  setNBUnicomPlatformParams(device: Device, unlink_pk: string, unlink_devsecret: string): void
  getNBUnicomPlatfromParams(device: Device): { unlink_pk: string; unlink_devsecret: string }
  /** The key has 32 hexadecimal digits. */
  getCpuCardkey(device: Device): { card_key: string }
  /** `mode` 0: the device is only a reader, 1: it also controls the door. */
  setDevReaderMode(device: Device, mode: number): void
  getDevReaderMode(device: Device): { mode: number | string }
  setWiganOutputparams(device: Device, realNumber: boolean, inOrder: boolean, virtualNumber: string): void
  getwiganOutputparams(device: Device): {
    /** 0: the real number, 1: the virtual one. */
    card_type: number
    'virtual card': string
    /** 1: in order, 0: reversed. */
    wigan_output_byte_order: number
  }
  setNormallyOpenclosedmode(device: Device, normallyOpen: boolean): void
  getNormallyOpenclosedmode(device: Device): void
}

export interface IntercomMethods {
  initVarnockVPhoneSDK(serverAddress: string): void
  setOfflineTips(text: string): void
  setCodecMime(codec: string): void
  /**
   * Called only when the user signs in to the app. The plug-in then keeps itself signed in until `exitVPhoneServer` is
   * called, also after a failure or when the app restarts.
   */
  loginVPhoneServer(signIn: {
    account: string
    appId: string
    appSecret: string
    loginType: number
    vphoneServerIp: string
    vphoneServerPort: string
  }): void
  exitVPhoneServer(): void
  /**
   * Calls a door station: `account` is its serial number, and `kind` is 2. Answers when the screen for the call opens,
   * not when the call ends.
   */
  callAccount(account: string, kind: number, callerPhone: string, name: string): void
  addAccountToBlackList(account: string, kind: number): void
  removeAccountFromBlackList(account: string): void
  getBlackList(): string[]
  /** Android only: whether a call may start the app. */
  autoStartFunctionEnable(flag: 0 | 1): void
  /** Android only: passes on what the push plug-in has reported. */
  setPushToken(brands: string, token: string): void
  /** `message` is a `PushMessage` as JSON text. */
  receivePushNotification(message: string): void
}

/** All other fields of a message are for the intercom. */
export interface PushMessage {
  /**
   * The phone's push token, which the plug-in reports each time the app starts, and the brand whose service issued it:
   * "ios" on an iPhone.
   */
  token?: string
  brands?: string
  /** URI-encoded: a page of the app, which opens, or a web address, which is for the intercom. */
  url?: string
  [field: string]: unknown
}

/**
 * The plug-in itself asks the user for permission to show notifications. On an iPhone, the app calls only
 * `addPushListener`.
 */
export interface PushMethods {
  initPushSDK(): void
  /** From now on, all messages are for this user. The app doesn't report when they sign out. */
  registerPushSDK(account: string): void
  /**
   * Answers once for each message: when it arrives while the app is in front, or when the user taps it. If that tap
   * starts the app, the message waits for this call.
   */
  addPushListener(): PushMessage
}

export interface VideoRoomMethods {
  /**
   * Answers 1 each time the user presses the door button on the call screen. If the call fails, the plug-in tells the
   * user itself.
   */
  answerEnterRoom(call: {
    usersig?: string
    appid?: string
    rooid?: string | number
    userid?: string | number
    devsn?: string
    callerid?: string
    callerpic?: string
  }): number
  showWaiting(text: string): void
  showToast(text: string): void
  closeWaiting(): void
}

/** Android only. */
export interface PermissionMethods {
  obtainBluetoothpermission(): void
  /** Asks for Android permissions by name. Succeeds if the user has granted all of them. */
  obtainAllpermission(names: readonly string[]): void
}

/** Android only. */
export interface LanguageMethods {
  /** Answers within half a second. */
  getSystemLanguage(): { language: string }
}
