// The pre-deposit of a room, and the rules by which it pays the room's bills.
import { fetchOwnRooms, type Room } from '@/common/places'
import type { Rows } from '@/components'
import { $getUserInfo } from '@/records'
import { request, load, type Answer } from '@/request'
const rulesPath = '/wyLivingPaymentPreDepositRuleRoomRel/app'

export interface Deposit {
  /** Undefined if the user has no such room. */
  room?: Room
  /** In yuan. Undefined if it couldn't be loaded: the user can top up all the same. */
  balance?: string
}

/** Loads the pre-deposit of a room. With `orFirst`, the user's first room replaces one that isn't theirs. */
export async function fetchDeposit(
  communityId: string,
  roomId: string | undefined,
  orFirst: boolean,
): Promise<Answer<Deposit>> {
  const rooms = await fetchOwnRooms(communityId)
  const room =
    rooms.data?.find(({ id }) => String(id) === String(roomId)) ?? (orFirst ? rooms.data?.[0] : undefined)
  if (rooms.code !== 0 || !room) return { ...rooms, data: { balance: '0' } }
  const { code, data } = await load<{ depositFee?: string } | null>(
    '/WyLivingPaymentPreDeposit/app/getPreDeposit',
    { communityId, roomId: room.id },
  )
  return { ...rooms, data: { room, balance: code === 0 ? data?.depositFee || '0' : undefined } }
}

/** A rule that applies to a room's pre-deposit. */
export interface BoundRule {
  id: string
  roomName: string
  ruleName: string
}

export interface PreDepositRule {
  id: string
  name?: string
  label?: string
}

export const fetchBoundRules = (roomId: string, currPage: number) =>
  load<Rows<BoundRule>>(`${rulesPath}/getList`, { roomId, currPage, pageSize: 10 })
export const fetchRules = (roomId: string) =>
  request<PreDepositRule[]>(`${rulesPath}/getRuleList`, { roomId })

export const unbindRule = (rule: BoundRule) =>
  request(`${rulesPath}/unbindRule`, { ...rule }, { method: 'POST' })
export const bindRule = ({ id: roomId, communityId }: Room, ruleId: string) =>
  request(
    `${rulesPath}/bindRule`,
    { roomId, ruleId, communityId, platformId: $getUserInfo()?.platformId },
    { method: 'POST' },
  )
