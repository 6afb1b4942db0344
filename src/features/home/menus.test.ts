import { beforeEach, expect, test } from 'vitest'
import { store } from '@/platform/storage'
import type { HomeRecord } from '@/records'
import { residentMenu, staffMenu } from './menus'

const home: HomeRecord = {
  currentCommunity: { id: '201', name: '枫林小区', industryType: 1 },
  platformConfig: { isEnableOldOpenDoor: 1 },
}
const officePark = { id: '202', name: '河畔科技园', industryType: 4 }

// Entries that no switch or permission hides.
const always = ['我的房屋', '我的小区']

const optionalEntries = (menu: typeof residentMenu, record: HomeRecord) => {
  store('homeInfo', record)
  store('userInfo', { currentCommunity: record.currentCommunity })
  return menu(record)
    .map(({ text }) => text)
    .filter((text) => !always.includes(text))
}

beforeEach(() => store('userInfo', {}))

test.each<[string, Partial<HomeRecord>, string[]]>([
  ['has visitors and door videos by default', {}, ['访客授权', '门口视频']],
  [
    'has only payment if everything else is switched off',
    { functionConfig: { isFunctionVisAuth: 0, isFunctionVideoDoor: 0, isPayMenu: 1 } },
    ['缴费'],
  ],
  [
    'has no door entries if the platform disables them',
    {
      functionConfig: { isFunctionBluetoothDoor: 1, isFunctionVideoDoor: 1, isFunctionVisAuth: 1 },
      platformConfig: { isEnableOldOpenDoor: 0 },
    },
    ['访客授权'],
  ],
  [
    'has spaces, bookings and invoices in an office park',
    { currentCommunity: officePark, functionConfig: { isFunctionVisAuth: 0, isFunctionBluetoothDoor: 1 } },
    ['我的空间', '一键开门', '门口视频', '共享空间', '预约记录', '发票'],
  ],
])('a resident’s menu %s', (_, changes, expected) => {
  expect(optionalEntries(residentMenu, { ...home, ...changes })).toEqual(expected)
})

test.each<[string, Partial<HomeRecord>, string[]]>([
  ['has no optional entries if they have no permissions', { installEmpType: -1 }, []],
  ['has device management if the server sends no installer type', {}, ['设备管理']],
  [
    'has no bills if their department doesn’t manage payments',
    {
      installEmpType: -1,
      permList: ['wy:repairs', 'pay:wyLivingPaymentOrder:list'],
      functionConfig: { isReleaseMenu: 1 },
    },
    ['物品放行', '报修审核'],
  ],
  [
    'has bills if they have the permission and their department manages payments',
    {
      installEmpType: -1,
      permList: ['pay:wyLivingPaymentOrder:list'],
      wyDept: { permAppPayLivingManage: 1 },
    },
    ['缴费账单'],
  ],
  [
    'has approvals and bookings in an office park',
    { installEmpType: -1, currentCommunity: officePark },
    ['我的园区', '审批', '预约记录'],
  ],
])('a staff member’s menu %s', (_, changes, expected) => {
  expect(optionalEntries(staffMenu, { ...home, ...changes })).toEqual(expected)
})
