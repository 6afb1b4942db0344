// The sample communities with their buildings, rooms and doors.

export const communities = [
  {
    id: '201',
    name: '枫林小区',
    cityName: '深圳市',
    cityCode: '4403',
    companyId: '301',
    industryType: 1,
    verifyType: 0,
    repairPhone: '0755-00000001',
  },
  {
    id: '202',
    name: '河畔科技园',
    cityName: '广州市',
    cityCode: '4401',
    companyId: '302',
    industryType: 4,
    verifyType: 0,
    repairPhone: '020-00000002',
  },
]

export const buildings = [
  { id: '401', name: '1栋', communityId: '201' },
  { id: '402', name: '2栋', communityId: '201' },
  { id: '403', name: 'A座', communityId: '202' },
]

export const rooms = [
  { id: '501', name: '1801', buildingId: '401', communityId: '201', roomType: 0, ownerId: '1001' },
  { id: '502', name: '1802', buildingId: '401', communityId: '201', roomType: 0, ownerId: '1002' },
  { id: '503', name: '0305', buildingId: '402', communityId: '201', roomType: 0, ownerId: '' },
  { id: '504', name: '1203', buildingId: '403', communityId: '202', roomType: 1, ownerId: '1001' },
]

const door = {
  relayIndex: 1,
  isSupportNetwork: 1,
  isSupportSipVideo: 0,
  sipMode: 0,
  connectionStatus: 1,
  ekeyType: 0,
  deviceModelValue: 2,
  hardwarePlatform: 0,
  isSupportGetOpenDoorRecord: 1,
  isNeedUploadRemainingBattery: 0,
  isNeedUploadFirmVersion: 0,
}

/** Those without a network connection open over Bluetooth only; 605 has lost it for now. */
export const doors = [
  {
    ...door,
    doorId: '601',
    devId: '701',
    devSn: '1700000001',
    doorName: '小区东门',
    communityId: '201',
    devMac: '00:00:5E:00:53:01',
  },
  {
    ...door,
    doorId: '602',
    devId: '702',
    devSn: '1700000002',
    doorName: '1栋大堂',
    communityId: '201',
    devMac: '00:00:5E:00:53:02',
    isSupportSipVideo: 1,
  },
  {
    ...door,
    doorId: '603',
    devId: '703',
    devSn: '1700000003',
    doorName: '1栋地下车库',
    communityId: '201',
    devMac: '00:00:5E:00:53:03',
    isSupportNetwork: 0,
    connectionStatus: 0,
  },
  {
    ...door,
    doorId: '604',
    devId: '704',
    devSn: '1700000004',
    doorName: 'A座闸机',
    communityId: '202',
    devMac: '00:00:5E:00:53:04',
  },
  {
    ...door,
    doorId: '605',
    devId: '705',
    devSn: '1700000005',
    doorName: '2栋大堂',
    communityId: '201',
    devMac: '00:00:5E:00:53:05',
    connectionStatus: 0,
  },
].map((row) => ({ ...row, devName: row.doorName, appEkey: `sample-key-${row.doorId}`, devKey: '', ekey: '' }))
