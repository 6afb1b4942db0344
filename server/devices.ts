// The sample doors, each with its device.

const device = {
  relayIndex: 1,
  modelName: 'HD-200',
  deviceModelValue: 2,
  /** 0 access control device, 1 controller, 9 lock. */
  category: 0,
  isBindOwner: 1,
  isCompleted: 1,
  buildingId: '',
  /** Only members of the room can open its door. */
  roomId: undefined as string | undefined,
  roomIds: '',
  devKey: '',
  ekey: '',
  ekeyType: 0,
  isSupportNetwork: 1,
  connectionStatus: 1,
  isSupportSipVideo: 0,
  sipMode: 0,
  electricity: undefined as number | undefined,
  isSupportGetOpenDoorRecord: 1,
  isNeedUploadRemainingBattery: 0,
  isNeedUploadFirmVersion: 0,
  /** 1: joins a Wi-Fi network by itself; 2 and 3: the IP address can be set. */
  hardwarePlatform: 2,
  supportNetworkType: '234',
  iotServerIp: '192.0.2.10',
  iotServerPort: 8081,
  isSupportBluetooth: 1,
  isSupportOfflineBluetoothSendCard: 1,
  isSupportFingerprint: 0,
  /** 1: scans fingerprints itself, 0: receives them from the phone. */
  fingerprintSyncMode: undefined as number | undefined,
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

const onlyBluetooth = { isSupportNetwork: 0, connectionStatus: 0 }

const lock = {
  ...onlyBluetooth,
  modelName: 'HL-9',
  category: 9,
  isCompleted: 0,
  electricity: 64,
  hardwarePlatform: 1,
  supportNetworkType: '2',
  isSupportCard: 1,
  isSupportFingerprint: 1,
  fingerprintSyncMode: 1,
  isSupportWigan: 0,
  wiegandValue: '',
  accRelayStatus: -1,
}

/** A door with its device. The doors of rooms have locks. */
export function newDoor(
  doorId: string,
  devSn: string,
  doorName: string,
  communityId: string,
  more: Partial<typeof device> = {},
) {
  const devId = `7${doorId.slice(1)}`
  return {
    ...device,
    ...(more.roomId && lock),
    ...more,
    doorId,
    devSn,
    doorName,
    communityId,
    devId,
    deviceId: devId,
    devName: doorName,
    devMac: `00:00:5E:00:53:${doorId.slice(-2)}`,
    appEkey: `sample-key-${doorId}`,
  }
}

/** The doors in reach of the simulated phone. */
export const nearbyDoors = [
  newDoor('601', '1700000001', '小区东门', '201', { hardwarePlatform: 1, accRelayStatus: 1 }),
  newDoor('602', '1700000002', '1栋大堂', '201', {
    buildingId: '401',
    isSupportSipVideo: 1,
    btCardAddType: 2,
  }),
  newDoor('603', '1700000003', '1栋地下车库', '201', {
    ...onlyBluetooth,
    buildingId: '401',
    modelName: 'K728',
    isBtCardAddBlacklist: 1,
    accRelayStatus: -1,
  }),
  newDoor('604', '1700000004', 'A座闸机', '202', { buildingId: '403' }),
  newDoor('605', '1700000005', '2栋大堂', '201', {
    connectionStatus: 0,
    buildingId: '402',
    category: 1,
    modelName: 'HC-4',
    isSupportSipVideo: 1,
    sipMode: 1,
    hardwarePlatform: 3,
  }),
  newDoor('606', '1900000001', '南楼301门锁', '203', { buildingId: '404', roomId: '506' }),
  newDoor('607', '1900000002', '南楼302门锁', '203', {
    buildingId: '404',
    roomId: '507',
    isBindOwner: 0,
    electricity: 15,
    fingerprintSyncMode: 0,
  }),
]

export const doors = [...nearbyDoors, newDoor('608', '1700000009', '西门岗亭', '204', onlyBluetooth)]
