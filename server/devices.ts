import { communities, buildings, doors, rooms } from './places.ts'
import { createStore } from './state.ts'

const device = {
  fullName: '',
  modelName: 'HD-200',
  /** 0 access control device, 1 controller, 9 lock. */
  category: 0,
  isBindOwner: 1,
  isCompleted: 1,
  buildingId: '',
  buildingName: '',
  roomIds: '',
  /** 1: joins a Wi-Fi network by itself; 2 and 3: the IP address can be set. */
  hardwarePlatform: 2,
  supportNetworkType: '234',
  iotServerIp: '192.0.2.10',
  iotServerPort: 8081,
  isSupportBluetooth: 1,
  isSupportOfflineBluetoothSendCard: 1,
  isSupportFingerprint: 0,
  isSupportGetNetSignal: 1,
  isSupportWigan: 1,
  btCardAddType: 1,
  isBtCardAddBlacklist: 0,
  accKeepOpenTs: 5,
  wiegandValue: '34',
  accDoorNo: 1,
  cardAccMifareSection: 1,
  cardMifareSecretKey: 'FFFFFFFFFFFF',
  accRelayStatus: 0,
  accCardType: 1,
  accCardVerifyType: 1,
  accCardAntiCopy: 2,
  accWgOutCardMode: 0,
  accWgOutEndian: 1,
  accVirtualCard: '',
  accReaderType: 1,
}

const lock = {
  modelName: 'HL-9',
  category: 9,
  hardwarePlatform: 1,
  supportNetworkType: '2',
  isSupportFingerprint: 1,
  isSupportWigan: 0,
  wiegandValue: '',
  accRelayStatus: -1,
}

/** The fields in which single devices differ, by serial number. */
const differences: Record<string, Partial<typeof device>> = {
  1700000001: { hardwarePlatform: 1, accRelayStatus: 1 },
  1700000002: { buildingId: '401', btCardAddType: 2 },
  1700000003: { buildingId: '401', modelName: 'K728', isBtCardAddBlacklist: 1, accRelayStatus: -1 },
  1700000004: { buildingId: '403' },
  1700000005: { buildingId: '402', category: 1, modelName: 'HC-4', hardwarePlatform: 3 },
  1900000001: { ...lock, buildingId: '404', isCompleted: 0 },
  1900000002: { ...lock, buildingId: '404', isBindOwner: 0, isCompleted: 0 },
}

const nameOf = (rows: { id: string; name: string }[], id?: string) =>
  rows.find((row) => row.id === id)?.name ?? ''

export function newDevice(door: (typeof doors)[number]) {
  const row = { ...device, ...differences[door.devSn] }
  const buildingName = nameOf(buildings, row.buildingId)
  return {
    ...door,
    ...row,
    deviceId: door.devId,
    buildingName,
    fullName: nameOf(communities, door.communityId) + buildingName + nameOf(rooms, door.roomId),
  }
}

/** The door devices, with the fields that installers and maintenance staff see. */
export const devices = createStore(() => ({ rows: doors.map(newDevice) }))

export const findDevice = (devSn?: string) => devices.rows.find((row) => row.devSn === devSn)
