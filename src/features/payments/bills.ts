// Property bills of rooms.
import { placePath } from '@/common/format'
import type { Room } from '@/common/places'
import { request, load } from '@/request'

/** One fee on a bill. */
export interface BillLine {
  id: string | number
  subjectName?: string
  /** In yuan, like all amounts in this file. */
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

/** A room's bill for a month (`billDate`) or, if it has none, for a charging rule (`ruleId`). */
export interface Bill {
  id?: string
  orderId: string | number
  billDate?: string
  ruleId?: string
  ruleName?: string
  fee: string
  startTime?: string
  endTime?: string
  /** The ids of the bill's lines, joined by ",". */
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

/** Loads the bills of a room or, without `roomId`, of all the user's rooms in the community. */
export const fetchOwnBills = (communityId: string, roomId?: string) =>
  load<BillList>(
    '/wyLivingPaymentRecord/app/list',
    { communityId, roomId, pageSize: 200 },
    { method: 'POST' },
  )

export const fetchBill = (id: string) =>
  load<Bill>('/wyLivingPaymentRecord/app/getById', { id }, { method: 'POST' })

export const monthOf = ({ billDate }: { billDate?: string }) => billDate?.slice(0, 7)

export const fetchLines = (communityId: string, roomId: string | undefined, bill: Bill) =>
  bill.billDate
    ? request<BillLine[]>('/wyLivingPaymentRecord/app/getDetailByBillDateAndRoomId', {
        communityId,
        roomId,
        billDate: monthOf(bill),
      })
    : request<BillLine[]>('/wyLivingPaymentRecord/app/getDetailByRuleIdAndRoomId', {
        communityId,
        roomId,
        ruleId: bill.ruleId,
      })

/** Loads the ids of a printed bill's lines. `link` has the values from its QR code: only the server knows them all. */
export const fetchScannedLineIds = (link: Record<string, string | undefined>) =>
  load<(string | number)[] | string>('/wyLivingPaymentRecord/app/getDetailIds', link)

export const fetchBillsByLineIds = (ids: string, roomId?: string) =>
  load<BillList>('/wyLivingPaymentRecord/app/getPageListByIds', { ids, roomId, pageSize: 100 })

export const roomLabel = ({ communityName, buildingName, name }: Room) =>
  placePath(communityName, buildingName, name)

/** The building and room of a scanned bill, or "" if they can't be loaded. */
export async function fetchRoomLabel(id?: string) {
  const room = await load<{ name: string; buildingId: string }>('/sqRoom/app/getById', { id })
  if (room.code !== 0 || !room.data) return ''
  const building = await load<{ name: string }>('/sqBuilding/app/getById', { id: room.data.buildingId })
  return placePath(building.data?.name, room.data.name)
}
