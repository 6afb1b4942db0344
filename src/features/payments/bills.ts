// What rooms owe and what they have paid.
import { placePath } from '@/common/format'
import type { Room } from '@/common/places'
import { ask, type Answer } from '@/request'

/** One fee on a bill. */
export interface BillLine {
  id: string | number
  subjectName?: string
  /** Yuan, as all amounts here. */
  fee: string
  unitFee?: string
  useNum?: string | number
  startMeasure?: string | number
  endMeasure?: string | number
  billDate?: string
  ruleName?: string
  startTime?: string
  endTime?: string
}

/** What a room owes for a month or, without one, by a rule. */
export interface Bill {
  id?: string
  orderId: string | number
  billDate?: string
  ruleId?: string
  ruleName?: string
  fee: string
  startTime?: string
  endTime?: string
  /** The ids of its lines, joined by ",". */
  detailIds?: string
  detailList?: BillLine[]
  communityId?: string
  roomId?: string
  buildingName?: string
  roomName?: string
  /** See `stateOf` in `orders.ts`. */
  status?: number
}

interface BillList {
  list: Bill[]
}

const quiet = { isShowLoading: false }

/** Without a room, those of all the user's rooms in the community. */
export const fetchBills = (communityId: string, roomId?: string, currPage?: number) =>
  ask<BillList>(
    '/wyLivingPaymentRecord/app/list',
    { communityId, roomId, currPage, pageSize: 200 },
    { ...quiet, method: 'POST' },
  )

/** As many of all rooms' bills as it takes to have these. */
export async function fetchBillsWith(orderIds: string[], communityId: string): Promise<Answer<Bill[]>> {
  const bills = new Map<string, Bill>()
  for (let currPage = 1; ; currPage++) {
    const { data, ...answer } = await fetchBills(communityId, undefined, currPage)
    if (answer.code !== 0) return { ...answer, data: [] }
    const before = bills.size
    data?.list?.forEach((bill) => bills.set(String(bill.orderId), bill))
    if (bills.size === before || orderIds.every((id) => bills.has(id)))
      return { ...answer, data: [...bills.values()] }
  }
}

export const fetchBill = (id: string) =>
  ask<Bill>('/wyLivingPaymentRecord/app/getById', { id }, { ...quiet, method: 'POST' })

export const monthOf = ({ billDate }: { billDate?: string }) => billDate?.slice(0, 7)

export const fetchLines = (communityId: string, roomId: string | undefined, bill: Bill) =>
  bill.billDate
    ? ask<BillLine[]>('/wyLivingPaymentRecord/app/getDetailByBillDateAndRoomId', {
        communityId,
        roomId,
        billDate: monthOf(bill),
      })
    : ask<BillLine[]>('/wyLivingPaymentRecord/app/getDetailByRuleIdAndRoomId', {
        communityId,
        roomId,
        ruleId: bill.ruleId,
      })

/** The ids of the lines that a printed bill names. The server alone reads what else stands in its link. */
export const fetchScannedIds = (link: Record<string, string | undefined>) =>
  ask<(string | number)[] | string>('/wyLivingPaymentRecord/app/getDetailIds', link, quiet)

export const fetchBillsOf = (ids: string, roomId?: string) =>
  ask<BillList>('/wyLivingPaymentRecord/app/getPageListByIds', { ids, roomId, pageSize: 100 }, quiet)

export const roomLabel = ({ communityName, buildingName, name }: Room) =>
  placePath(communityName, buildingName, name)

/** Where a scanned bill belongs: the building and the room. */
export async function fetchRoomLabel(id?: string) {
  const room = await ask<{ name: string; buildingId: string }>('/sqRoom/app/getById', { id }, quiet)
  if (room.code !== 0 || !room.data) return ''
  const building = await ask<{ name: string }>('/sqBuilding/app/getById', { id: room.data.buildingId }, quiet)
  return placePath(building.data?.name, room.data.name)
}
