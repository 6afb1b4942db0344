// Private chargers that their owners share, and the platform's payments to the owners.
import { createStore } from './state.ts'
import { timeText } from './time.ts'

export interface PrivateChargerApplication {
  userId: string
  chgInfoName: string
  position: string
  devSn: string
  devName: string
  identity: string
  payee: string
  phone: string
  /** 0 waiting, 1 approved, 2 rejected. */
  status: number
  auditTime: string
  createTime: string
}

const application: PrivateChargerApplication = {
  userId: '1001',
  chgInfoName: '陈家充电桩',
  position: '深圳市南山区枫林路1号',
  devSn: '2600000101',
  devName: '7kW交流桩',
  identity: '6222000000000001',
  payee: '陈晓雨',
  phone: '13800000001',
  status: 1,
  auditTime: '2026-02-03 10:00:00',
  createTime: '2026-02-01 09:30:00',
}

const settlement = {
  userId: '1001',
  name: '陈晓雨',
  bankName: '样本银行\n南山支行',
  idCard: '6222 **** 0001',
  payWay: 0,
  paymentTime: '',
  memo: '',
}
const transfer = {
  userId: '1001',
  communityName: '枫林小区',
  typeValue: '充电服务费',
  totalRevenue: '42.60',
  platformFee: '2.13',
  wxCommission: '0.26',
  settlementAmount: '40.21',
  useKwh: '53.25',
  serverType: 3,
  chgType: 0,
  formula: '服务费 - 平台手续费 - 微信手续费',
}

export const privateChargerRecords = createStore(() => ({
  applications: [application],
  /** `status`: 0 and 3 can be withdrawn, 1 is in progress, 2 is paid out. */
  settlements: [
    { ...settlement, withdrawalNumber: 'TX0003', settlementInterval: '2026年2月', fee: '128.40', status: 0 },
    { ...settlement, withdrawalNumber: 'TX0002', settlementInterval: '2026年1月', fee: '96.15', status: 1 },
    {
      ...settlement,
      withdrawalNumber: 'TX0001',
      settlementInterval: '2025年12月',
      fee: '88.00',
      status: 2,
      payWay: 1,
      paymentTime: '2026-01-06 11:20:00',
    },
  ],
  transfers: [
    { ...transfer, date: '2026-03-02', status: 0 },
    { ...transfer, date: '2026-03-01', status: 1, platformFee: '0', chgType: 1, typeValue: '充电电费' },
  ],
  incomes: [
    {
      communityId: '201',
      devSn: '2600000101',
      elecFee: '812.30',
      serverFee: '406.15',
      chargeFee: '1218.45',
      useKwh: 1350.5,
    },
    {
      communityId: '201',
      devSn: '2600000102',
      elecFee: '96.00',
      serverFee: '0',
      chargeFee: '96.00',
      useKwh: 1200,
    },
  ],
  /** The serial numbers of chargers for which a refund of the deposit has been requested. */
  deposits: [] as string[],
  cards: Array.from({ length: 12 }, (_, at) => ({
    id: String(7601 + at),
    userId: '1001',
    cardNo: `A${100 + at}`,
    bindTime: `2026-01-${String(at + 1).padStart(2, '0')} 10:00:00`,
  })),
}))

/** How long the platform takes to decide, in ms. */
const reviewTime = 3000

/** After `reviewTime`, approves complete applications and rejects the others. */
export function reviewIfDue(row: PrivateChargerApplication) {
  const age = Date.now() - Date.parse(row.createTime.replace(' ', 'T'))
  if (row.status === 0 && age >= reviewTime) {
    row.status = row.payee && row.identity ? 1 : 2
    row.auditTime = timeText(new Date())
  }
  return row
}
