// Rooms' bills and payments. A bill consists of lines, which the server groups by month or by rule.
import { findRoom, membershipIn, roomRow } from './households.ts'
import { takeOrder } from './orders.ts'
import type { Person } from './people.ts'
import { createStore, newId } from './state.ts'
import { timeText } from './time.ts'

interface Line {
  id: string
  roomId: string
  /** "YYYY-MM". Lines that follow a rule have a `ruleId` instead. */
  billDate?: string
  ruleId?: string
  ruleName?: string
  startTime: string
  endTime: string
  subjectName: string
  /** In yuan. */
  fee: string
  unitFee: string
  useNum: number
  startMeasure: number | string
  endMeasure: number | string
}

const money = (cents: number) => (cents / 100).toFixed(2)
const cents = (fee: string) => Math.round(Number(fee) * 100)
export const sum = (rows: { fee: string }[]) => money(rows.reduce((total, { fee }) => total + cents(fee), 0))

/** The month that many months ago, as "YYYY-MM". */
function monthBefore(months: number) {
  const today = new Date()
  return timeText(new Date(today.getFullYear(), today.getMonth() - months, 15)).slice(0, 7)
}

/** Name, price per unit in cents, monthly use, and the meter reading (0 without a meter). */
const subjects = [
  ['水费', 345, 11, 812],
  ['电费', 68, 163, 20417],
  ['燃气费', 310, 14, 1036],
  ['物业费', 280, 89, 0],
] as const

function monthly(roomId: string, months: number, from = 1): Line[] {
  return Array.from({ length: months }, (_, at) => monthBefore(at + from)).flatMap((billDate, at) =>
    subjects.map(([subjectName, unit, use, meter], place) => {
      const useNum = meter ? use + ((at * 7 + place * 3) % 9) : use
      const startMeasure = meter && meter - (at + 1) * (use + 5)
      return {
        id: `${roomId}${billDate.replace('-', '')}${place}`,
        roomId,
        billDate,
        startTime: `${billDate}-01`,
        endTime: `${billDate}-28`,
        subjectName,
        fee: money(unit * useNum),
        unitFee: money(unit),
        useNum,
        startMeasure: startMeasure || '',
        endMeasure: startMeasure ? startMeasure + useNum : '',
      }
    }),
  )
}

const byRule = (roomId: string, at: number, ruleName: string, fee: string): Line => ({
  id: `${roomId}9${at}`,
  roomId,
  ruleId: String(7700 + at),
  ruleName,
  startTime: `${monthBefore(0)}-01`,
  endTime: `${monthBefore(0)}-28`,
  subjectName: ruleName,
  fee,
  unitFee: fee,
  useNum: 1,
  startMeasure: '',
  endMeasure: '',
})

const store = createStore(() => ({
  lines: [
    ...monthly('501', 3),
    byRule('501', 1, '垃圾清运费', '0.10'),
    byRule('501', 2, '公共能耗分摊', '0.20'),
    ...monthly('502', 2),
    ...monthly('504', 1),
    ...monthly('506', 2),
    // As many bills as the app loads at once.
    ...Array.from({ length: 200 }, (_, at) =>
      byRule('507', at, `第${at + 1}期维修分摊`, money(1990 + at * 7)),
    ),
  ] as Line[],
  orders: [...monthly('501', 12, 4), ...monthly('502', 3, 3)]
    .reduce(byBill, [])
    .map((lines) => paidOrder(lines, `${lines[0]!.billDate}-28 19:05:00`)),
}))

/** Groups lines into bills: one for each room and month, or room and rule. */
function byBill(bills: Line[][], line: Line) {
  const bill = bills.find(([first]) => billId(first!) === billId(line))
  if (bill) bill.push(line)
  else bills.push([line])
  return bills
}
function billId({ roomId, billDate, ruleId }: Line) {
  return roomId + (billDate?.replace('-', '') ?? ruleId)
}

interface PaidOrder {
  id: string
  billId: string
  orderId: string
  roomId: string
  communityId: string
  buildingId: string
  buildingName: string
  roomName: string
  billDate: string
  fee: string
  status: number
  payTime: string
  payMode: number
  payType: number
  payOrderNo: string
  detailList: Line[]
}

/** The fields that describe the room in bills and payments. */
function place(roomId: string) {
  const { communityId, buildingId, buildingName, name } = roomRow(findRoom(roomId)!)
  return { roomId, communityId, buildingId, buildingName, roomName: name }
}

function paidOrder(lines: Line[], payTime: string): PaidOrder {
  const id = newId()
  const [{ roomId, billDate, startTime }] = lines as [Line]
  return {
    ...place(roomId),
    id,
    billId: billId(lines[0]!),
    orderId: `WY${id}`,
    billDate: `${billDate ?? startTime.slice(0, 7)}-01 00:00:00`,
    fee: sum(lines),
    status: 1,
    payTime,
    payMode: 4,
    payType: 1,
    payOrderNo: `42000${id}`,
    detailList: lines,
  }
}

/** The bills of the unpaid lines. */
export const unpaidBills = (isWanted: (line: Line) => boolean) =>
  store.lines
    .filter(isWanted)
    .reduce(byBill, [])
    .map((lines) => {
      const { roomId, billDate, ruleId, ruleName, startTime, endTime } = lines[0]!
      const id = billId(lines[0]!)
      return {
        ...place(roomId),
        id,
        orderId: `WY${id}`,
        status: 0,
        billDate: billDate && `${billDate}-01 00:00:00`,
        ruleId,
        ruleName,
        startTime,
        endTime,
        fee: sum(lines),
        detailIds: lines.map(({ id }) => id).join(),
        detailList: lines,
      }
    })

export const unpaidLines = (isWanted: (line: Line) => boolean) => store.lines.filter(isWanted)
export const ordersOf = (isWanted: (order: PaidOrder) => boolean) => store.orders.filter(isWanted)

/** Members of the room and property staff may see and pay its bills. */
export const hasBillAccess = (user: Person, roomId: string | undefined) =>
  !!membershipIn(user, roomId) || user.staffOf.includes(findRoom(roomId)?.communityId ?? '')

/** Creates an order for these lines, or returns `undefined` if the user can't pay one of them. */
export function payLines(user: Person, ids: string[], payPlat?: string) {
  const lines = store.lines.filter(({ id }) => ids.includes(id))
  if (!ids.length || lines.length < ids.length || !lines.every(({ roomId }) => hasBillAccess(user, roomId)))
    return
  return takeOrder(payPlat, () => {
    const payTime = timeText(new Date())
    const paid = unpaidBills(({ id }) => ids.includes(id)).map(({ detailList }) =>
      paidOrder(detailList, payTime),
    )
    store.orders.unshift(...paid)
    store.lines = store.lines.filter(({ id }) => !ids.includes(id))
  })
}
