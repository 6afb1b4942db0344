// Simulates the maker's plug-ins in a browser. The sample doors are nearby, keep their settings and can ring. Tests and
// the browser's console control them:
//
//   simulatedDoors.near['1700000002'] = -95            a door moves away
//   simulatedDoors.reply('blueToothOpenDoor', -107)    what the next call of a method answers
//   simulatedDoors.reply('blueToothOpenDoor')          … nothing at all
//   simulatedDoors.ring('1700000002')                  a visitor calls through the video service
import { nearbyDoors } from '../../server/devices.ts'
import { communities } from '../../server/places.ts'
import './simulatedLock'
import { showSimulatedSheet } from './simulatedSheet'
import {
  errorCodes,
  upgradeCodes,
  type Device,
  type DeviceMethods,
  type OpeningLogEntry,
  type IntercomMethods,
  type LanguageMethods,
  type PermissionMethods,
  type Plugin,
  type PluginAnswer,
  type PushMessage,
  type PushMethods,
  type VideoRoomMethods,
} from './makerPluginMethods'

const startState = () => ({
  /** Signal strength in dBm by serial number. A device that isn't listed is out of reach. */
  near: Object.fromEntries(nearbyDoors.map(({ devSn }, at) => [devSn, -52 - 9 * at])) as Record<
    string,
    number
  >,
  bluetoothOn: true,
  /** How long a method takes, in ms; a scan takes its scan time. */
  delay: 500,
  /** Methods that the installed app lacks. */
  missing: new Set<string>(),
  /** Called with every call of a method. */
  onCall: undefined as ((method: string, ...args: unknown[]) => void) | undefined,
  devices: new Map<string, ReturnType<typeof newDevice>>(),
  blocked: new Set<string>(),
  replies: new Map<string, unknown[][]>(),
  pushListeners: new Set<(message: PushMessage) => void>(),
})

export const simulatedDoors = {
  ...startState(),

  /**
   * Sets the answers to the next call of the method, in order: codes, whole answers or JSON text. Without any, the
   * method stays silent.
   */
  reply(method: string, ...answers: (number | string | PluginAnswer)[]) {
    const given = answers.map((answer) =>
      typeof answer === 'number' ? { errorCode: answer, data: undefined } : answer,
    )
    this.replies.set(method, [...(this.replies.get(method) ?? []), given])
  },

  push(message: PushMessage) {
    for (const listener of this.pushListeners) listener(message)
  },

  /**
   * A visitor calls through the video service. Returns the push message, which tests may send again. Calls over the
   * intercom can't be simulated: its plug-in shows them outside the app's pages.
   */
  ring(devSn: string) {
    const door = nearbyDoors.find((door) => door.devSn === devSn)
    const values = new URLSearchParams({
      roomID: String(Date.now() % 100000),
      createTime: String(Date.now()),
      devSn,
      relayIndex: '1',
      devName: door?.doorName ?? '',
      roomCode: '1801',
      template: '1v1',
      communityName: communities.find(({ id }) => id === door?.communityId)?.name ?? '',
      captureImage: new URL('/app/sample/capture.jpg', location.href).href,
    })
    const message = { url: encodeURIComponent(`sub-package/pages/room/room?${values}`) }
    this.push(message)
    return message
  },

  /** For tests: restores the initial state. */
  reset() {
    Object.assign(this, startState())
  },
}
Object.assign(globalThis, { simulatedDoors })

const newDevice = () => ({
  information: {
    systemVersion: '2.6.1',
    electricity: 87,
    devType: 2,
    controlWay: 0,
    openDelay: 5,
    signal: 24,
    deviceDoorNo: 1,
    maxContainer: 20000,
    mifareSector: 1,
    sectorKey: 'FFFFFFFFFFFF',
    regPhoneNums: 12,
    serverIp: '192.0.2.10',
    serverPort: 8081,
    wiegand: 26,
  },
  accessPoint: { apnName: '', username: '', password: '' },
  cards: ['0012345678'],
  fingerprints: [] as string[],
  log: [] as OpeningLogEntry[],
  cardType: { card_type: 1, verification_method: 1 },
  platformKeys: { unlink_pk: '', unlink_devsecret: '' },
  readerMode: { mode: 1 },
  wiegandOutput: { card_type: 0, 'virtual card': '', wigan_output_byte_order: 1 },
})

/** The phone's local time as 14 digits, year to second, as devices write it. */
function clock() {
  const now = new Date()
  const local = new Date(now.getTime() - now.getTimezoneOffset() * 60000)
  return local.toISOString().replace(/\D/g, '').slice(0, 14)
}

class Refusal {
  constructor(readonly code: number) {}
}

/** The device with this serial number. Throws if it is out of reach. */
function at({ devSn = '' }: Device) {
  if (simulatedDoors.near[devSn] === undefined) throw new Refusal(errorCodes.notNearby)
  const device = simulatedDoors.devices.get(devSn) ?? newDevice()
  simulatedDoors.devices.set(devSn, device)
  return device
}

/** A method returns its data, or a list of all its answers in order. */
type Simulated<Methods> = {
  [Name in keyof Methods]: Methods[Name] extends (...args: infer Arguments) => infer Data
    ? (...args: Arguments) => Data | PluginAnswer[]
    : never
}

const done = { errorCode: 0, data: undefined }
const reach = (device: Device) => void at(device)

const bluetooth: Simulated<DeviceMethods> = {
  initEID() {},
  initBluetooth() {},
  loginServer() {},

  blueToothScanDevice: () => Object.entries(simulatedDoors.near).map(([devSn, RSSI]) => ({ devSn, RSSI })),
  blueToothOpenDoor: (door) => void at(door).log.push({ type: 1, result: 0, date: clock() }),

  configWifi: reach,
  setServerIP(device, { ipAddress = '', port = '' }) {
    Object.assign(at(device).information, { serverIp: ipAddress, serverPort: port })
  },
  configHostWifi: reach,
  getWifiList: () => [
    { SSID: 'Hestrel-2F', level: -71 },
    { SSID: 'Hestrel', level: -48 },
  ],
  setAPNSetting: (device, parameters) => void (at(device).accessPoint = parameters),
  getAPNSetting: (device) => at(device).accessPoint,
  getDeviceConfig(device) {
    const { information, cards } = at(device)
    return { ...information, regCardNums: cards.length, deviceDate: clock() }
  },
  setReadSectorKey: (device, { mifareSector, sectorKey }) =>
    void Object.assign(at(device).information, { mifareSector, sectorKey }),
  setDeviceStaticIP: reach,
  modifyPwd: reach,
  syncDeviceTime: reach,
  resetDeviceConfig(device) {
    reach(device)
    simulatedDoors.devices.delete(device.devSn!)
  },
  rebootDevice: reach,
  setDeviceConfig: (device, parameters) => void Object.assign(at(device).information, parameters),
  getDeviceSignal: (device) => ({ signal: at(device).information.signal }),
  setNBNetworkSetting: reach,
  getSimstatus(device) {
    reach(device)
    return {
      model_name: 'NB-1',
      model_sn: `M${device.devSn}`,
      model_status: '1',
      iccid: '89860000000000000001',
      lac_idlac: '1A2B',
    }
  },

  getSwipeAddCardno(device) {
    reach(device)
    return { cardNo: '0087654321', cardType: 1 }
  },
  writeCard(device, cards) {
    const { cards: stored } = at(device)
    const numbers = cards.map((card) => String((card as { cardNo?: string }).cardNo ?? card))
    stored.push(...numbers.filter((number) => !stored.includes(number)))
  },
  deleteCard(device, cardNumbers) {
    const state = at(device)
    state.cards = state.cards.filter((card) => !cardNumbers.split(',').includes(card))
  },
  cleanCard: (device) => void (at(device).cards = []),
  getCardNumbersFromDevice(device) {
    const { cards } = at(device)
    if (!cards.length) throw new Refusal(errorCodes.noCards)
    return { cardNo: cards, cardNum: cards.length }
  },
  swipeAddCardModel: reach,
  existSwipeCardAddModel: reach,
  swipeCardDeleteModel: reach,
  existSwipeCardDeleteModel: reach,

  deviceRegistFingerprint(device, { id }) {
    at(device).fingerprints.push(id)
    return [{ errorCode: errorCodes.fingerExpected, data: undefined }, done]
  },
  deleteFingerprints(device, ids) {
    const state = at(device)
    state.fingerprints = state.fingerprints.filter((id) => !ids.includes(id))
  },
  syncFingerPrintToDevice: (device, rows) =>
    void (at(device).fingerprints = rows.map((row) => String((row as { id?: string }).id))),
  cleanFingerprints: (device) => void (at(device).fingerprints = []),
  readEID(device) {
    reach(device)
    return { reqID: `E${clock()}` }
  },

  upgradeDevice(device) {
    at(device).information.systemVersion = '2.7.0'
    const steps = [0, 20, 40, 60, 80, 100].map((done) => ({
      errorCode: upgradeCodes.progress,
      data: { progress: done },
    }))
    return [...steps, done]
  },
  deviceUpgradeByNetwork: (device) => void (at(device).information.systemVersion = '2.7.0'),
  getRecentOpenDoorRecordFromDevice(device) {
    const { log } = at(device)
    return log.splice(0)
  },
  getOpenDoorRecordFromDevice: (device) => at(device).log,

  getCardTypeVerifyType: (device) => at(device).cardType,
  setCardTypeVerifyType: (device, card_type, verification_method) =>
    void (at(device).cardType = { card_type, verification_method }),
  enableAntiCopy: reach,
  getNBParamInfo(device) {
    reach(device)
    const cell = { ecl: 0, lac_id: '1A2B', cid_id: '3C4D', earfcn: 3738, earfcn_offset: 2, band: 8, pci: 117 }
    return { ...cell, rssi: -63, rsrp: -94, rsrq: -11, tx_pwr: 12, snr: 15 }
  },
  /** Devices pad these values. */
  setNBUnicomPlatformParams: (device, key, secret) =>
    void (at(device).platformKeys = {
      unlink_pk: key.padEnd(32, '\0'),
      unlink_devsecret: secret.padEnd(32, '\0'),
    }),
  getNBUnicomPlatfromParams: (device) => at(device).platformKeys,
  getCpuCardkey(device) {
    reach(device)
    return { card_key: '00 11 22 33 44 55 66 77 88 99 AA BB CC DD EE FF' }
  },
  setDevReaderMode: (device, mode) => void (at(device).readerMode = { mode }),
  getDevReaderMode: (device) => at(device).readerMode,
  setWiganOutputparams(device, realNumber, inOrder, virtualNumber) {
    at(device).wiegandOutput = {
      card_type: realNumber ? 0 : 1,
      'virtual card': virtualNumber,
      wigan_output_byte_order: inOrder ? 1 : 0,
    }
  },
  getwiganOutputparams: (device) => at(device).wiegandOutput,
  setNormallyOpenclosedmode: reach,
  getNormallyOpenclosedmode: reach,
}

const intercom: Simulated<IntercomMethods> = {
  initVarnockVPhoneSDK() {},
  setOfflineTips() {},
  setCodecMime() {},
  loginVPhoneServer() {},
  exitVPhoneServer() {},
  callAccount: (_account, _kind, _callerPhone, name) =>
    void showSimulatedSheet('模拟呼叫', `正在呼叫：${name}`, { hangUp: '挂断' }),
  addAccountToBlackList: (account) => void simulatedDoors.blocked.add(account),
  removeAccountFromBlackList: (account) => void simulatedDoors.blocked.delete(account),
  getBlackList: () => [...simulatedDoors.blocked],
  autoStartFunctionEnable() {},
  setPushToken() {},
  receivePushNotification() {},
}

const push: Simulated<PushMethods> = {
  initPushSDK() {},
  registerPushSDK() {},
  addPushListener: () => [],
}
const permission: Simulated<PermissionMethods> = { obtainBluetoothpermission() {}, obtainAllpermission() {} }
const language: Simulated<LanguageMethods> = { getSystemLanguage: () => ({ language: navigator.language }) }
const videoRoom: Simulated<VideoRoomMethods> = {
  /** As if the user pressed the door button. */
  answerEnterRoom: () => 1,
  showWaiting() {},
  showToast() {},
  closeWaiting() {},
}

function answersOf(run: (...args: never[]) => unknown, args: unknown[]): PluginAnswer[] {
  try {
    const result = run(...(args as never[]))
    const areAnswers = Array.isArray(result) && typeof result[0] === 'object' && 'errorCode' in result[0]
    return areAnswers ? result : [{ errorCode: 0, data: result }]
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    return [{ errorCode: error.code, data: undefined }]
  }
}

/** Between the app and a phone's plug-in, everything is copied as JSON. */
const copy = <T>(value: T) => JSON.parse(JSON.stringify(value)) as T

function plugin(methods: object): Plugin {
  const ready: Plugin = {}
  for (const [name, run] of Object.entries(methods)) {
    const method: Plugin[string] = ({ arguments: given }, callback) => {
      const args = copy(given)
      simulatedDoors.onCall?.(name, ...args)
      if (name === 'addPushListener') return void simulatedDoors.pushListeners.add(callback)
      const answers = simulatedDoors.replies.get(name)?.shift() ?? answersOf(run, args)
      const delay = name === 'blueToothScanDevice' ? (args[0] as number) : simulatedDoors.delay
      answers.forEach((answer, at) => setTimeout(callback, delay * (at + 1), copy(answer)))
    }
    Object.defineProperty(ready, name, {
      get: () => (simulatedDoors.missing.has(name) ? undefined : method),
    })
  }
  return ready
}

export const simulatedPlugins: Record<string, Plugin> = {
  'Varnock-Bluetooth-Plugin': plugin(bluetooth),
  'Varnock-VPhone-Plugin': plugin({ ...intercom, ...push }),
  'Varnock-Push-Plugin': plugin(push),
  'Varnock-Permission-Plugin': plugin(permission),
  'Varnock-Language-Plugin': plugin(language),
  'Varnock-Trtc-Plugin': plugin(videoRoom),
}
