import { findCommunity, findDoor, findRoom } from '../households.ts'
import type { Person } from '../people.ts'
import { ok, refuse, type Handler, type Handlers } from '../reply.ts'
import { createStore, state } from '../state.ts'
import { keepFile } from '../uploads.ts'

const mayMaintain = ({ installEmpType, staffOf }: Person, communityId?: string) =>
  installEmpType !== -1 && staffOf.includes(communityId ?? '')

/** Finds a device if the user may maintain it. */
const ownDevice = (user: Person, deviceId?: string) =>
  state.doors.find((row) => row.deviceId === deviceId && mayMaintain(user, row.communityId))

/** A device as installers and maintenance staff see it, with the names of its place. */
function deviceRow(device: (typeof state.doors)[number]) {
  const buildingName = state.buildings.find(({ id }) => id === device.buildingId)?.name ?? ''
  const roomName = findRoom(device.roomId)?.name ?? ''
  const fullName = findCommunity(device.communityId)!.name + buildingName + roomName
  return { ...device, buildingName, fullName }
}

const noSuchDevice = () => refuse('设备不存在')

const cardNumbers = (first: number, count: number) =>
  Array.from({ length: count }, (_, at) => String(first + at).padStart(10, '0'))

/** Cards that the app must still add to or delete from a device over Bluetooth, by the device's serial number. */
export const offlineCards = createStore(() => ({
  added: { 1700000001: cardNumbers(31_000_001, 120), 1700000003: cardNumbers(32_000_001, 70) } as Cards,
  deleted: { 1700000003: cardNumbers(33_000_001, 30) } as Cards,
}))
type Cards = Record<string, string[]>
/** Returns at most 200 cards at once. */
const cardRows = (cards: Cards, { devSn = '' }: Record<string, string>) =>
  (cards[devSn] ?? []).slice(0, 200).map((cardNo) => ({ cardNo }))

/** The address of the firmware package, set on the first request. */
const firmware = { address: '' }

const repairAddress = {
  cityName: '深圳市',
  policeStationName: '',
  communityName: '安居公寓',
  buildingName: '南楼',
}
const lockRepairs = createStore(() => ({
  rows: [
    {
      ...repairAddress,
      id: '8313',
      orderId: 'WX8313',
      status: 0,
      roomName: '302',
      createTime: '2026-03-03 10:20:00',
    },
    {
      ...repairAddress,
      id: '8311',
      orderId: 'WX8311',
      status: 1,
      roomName: '301',
      createTime: '2026-03-01 08:05:00',
    },
  ],
}))
/** A lock repair in the form of other repairs. Only installers may see it. */
export function lockRepair(user: Person, id?: string) {
  const row = lockRepairs.rows.find((row) => row.id === id)
  if (!row || user.installEmpType === -1) return
  const roomFullName = row.communityName + row.buildingName + row.roomName
  return { ...row, acceptStatus: row.status, repairType: 5, roomFullName, content: '门锁刷卡没有反应。' }
}
const lockReplacements = [
  { roomFullName: '安居公寓南楼301', isAudit: 1, devSn: '1900000001', newDevSn: '1900000011' },
  { roomFullName: '安居公寓南楼302', isAudit: 0, devSn: '1900000002', newDevSn: '1900000012' },
].map((row) => ({
  ...row,
  createTime: '2026-03-02 15:30:00',
  isTest: row.isAudit,
  isImportCardSuccess: 0,
  isComplete: 0,
}))

/** For commands that only reach a device while it is online. */
const order: Handler = ({ user, params }) => {
  const device = ownDevice(user, params.id)
  if (!device) return noSuchDevice()
  return device.connectionStatus ? ok(undefined, '命令已下发') : refuse('设备不在线')
}

// Maintenance of door devices.
export const deviceMaintenance: Handlers = {
  '/sqDoor/app/getAppDevAuthorizeList': ({ user, params: { communityId } }) =>
    ok(
      state.doors
        .filter((row) => row.communityId === communityId && mayMaintain(user, communityId))
        .map(deviceRow),
    ),

  '/devDevice/app/getById': ({ user, params }) => {
    const device = ownDevice(user, params.id)
    return device ? ok(deviceRow(device)) : noSuchDevice()
  },
  '/devDevice/app/uploadConfigureParam'({ user, params: { id, ...params } }) {
    const device = ownDevice(user, id)
    if (!device) return noSuchDevice()
    for (const [name, value] of Object.entries(params).filter(([name]) => name in device))
      Object.assign(device, { [name]: name === 'accVirtualCard' ? value : Number(value) })
    return ok()
  },

  '/devDevice/app/deleteByDevSn'({ user, params }) {
    const device = findDoor(params.devSn)
    if (!device || !ownDevice(user, device.deviceId)) return noSuchDevice()
    state.doors = state.doors.filter((row) => row !== device)
    return ok(undefined, '删除成功')
  },
  '/devDevice/app/synchronizationTime': order,
  '/devDevice/app/restartDev': order,
  '/devDevice/app/synchronizationData': order,
  '/devDevice/app/replaceDev'({ user, params: { oldDevSn, newDevSn = '' } }) {
    const device = findDoor(oldDevSn)
    if (!device || !ownDevice(user, device.deviceId)) return noSuchDevice()
    if (!/^\d{6,}$/.test(newDevSn)) return refuse('设备序列号不正确')
    if (findDoor(newDevSn)) return refuse('该设备已被使用')
    for (const code of state.doorCodes) if (code.devSn === oldDevSn) code.devSn = newDevSn
    device.devSn = newDevSn
    return ok(undefined, '更换成功')
  },

  '/persOfflineCard/app/getNeedAddOfflineCardByDevSn': ({ params }) =>
    ok(cardRows(offlineCards.added, params)),
  '/persOfflineCard/app/getNeedDelOfflineCardByDevSn': ({ params }) =>
    ok(cardRows(offlineCards.deleted, params)),
  '/persOfflineCard/app/operationComplete'({ user, params: { cardNos = '', devSn = '' } }) {
    const device = findDoor(devSn)
    if (!device || !ownDevice(user, device.deviceId)) return noSuchDevice()
    const done = cardNos.split(',')
    for (const cards of [offlineCards.added, offlineCards.deleted])
      cards[devSn] = cards[devSn]?.filter((card) => !done.includes(card)) ?? []
    return ok()
  },

  async '/platDevFirmware/app/listByDevSn'({ params, headers }) {
    const device = findDoor(params.devSn)
    if (!device) return ok([])
    firmware.address ||= await keepFile(new File([new Uint8Array(40_000)], 'HD-2.7.0.bin'))
    const versions = [
      ['2', 'V2.7.0', '开门更快，修复刷卡偶尔无响应'],
      ['1', 'V2.6.1', '支持二维码开门'],
    ]
    return ok(
      versions.map(([id, versionNum, updateContent]) => ({
        id,
        versionNum,
        name: `${device.modelName} ${versionNum}`,
        updateContent,
        updateType: 0,
        // Controllers download their firmware from the network.
        blueUpgradeMethod: device.category === 1 ? 1 : 0,
        packagePath: `http://${headers.get('host')}${firmware.address}`,
      })),
    )
  },
  '/devDevice/app/upgradeDev': () => ok(),

  '/sysDoorLockRepair/app/getListByInstallEmp': ({ user }) =>
    ok(user.installEmpType === -1 ? [] : lockRepairs.rows),
  '/sysDoorLockRepair/app/updateById'({ user, params }) {
    const repair = lockRepairs.rows.find(({ id }) => id === params.id)
    if (!repair || user.installEmpType === -1) return refuse('报修单不存在')
    if (repair.status !== 0) return refuse('该报修已受理，不能撤销')
    repair.status = 4
    return ok()
  },
  '/sysDoorLockReplace/app/list': ({ user, params }) =>
    ok({ list: user.id === params.applicantId && user.installEmpType !== -1 ? lockReplacements : [] }),
}
