// The car park's lists of special cars, such as blacklisted, whitelisted and visitors' cars.
import { $carNoTypeBoxList, $carNoTypeList, $objToArrayObj } from '@/common/codeTables'
import { currentCommunity } from '@/records'
import { request, load } from '@/request'

export interface RosterEntry {
  id: string
  /** Plates, joined by ",". */
  carNo?: string
  carNoType?: number | string
  carNoTypeName?: string
  rosterType?: number | string
  rosterTypeName?: string
  isEnable?: number | boolean
  startTime?: string
  endTime?: string
  createTime?: string
  remark?: string
}

export const carNoTypes = () => $objToArrayObj($carNoTypeList())
export const plateRosterTypes = () => $objToArrayObj($carNoTypeBoxList())
export const isEnabled = ({ isEnable }: RosterEntry) => Number(isEnable) === 1

export type RosterFilter = { carNo: string; carNoType: string; rosterType: string }

const post = { method: 'POST' }
// The server reads the community from `communityId` for the list, but from `accessCommunityId` for changes.
const here = () => currentCommunity()?.id

export const fetchRosters = (filter: RosterFilter, currPage: number) =>
  load<{ list: RosterEntry[]; totalCount?: number }>(
    '/parkRoster/app/list',
    { ...filter, communityId: here(), pageSize: 10, currPage },
    post,
  )

export const removeEntry = ({ id }: RosterEntry) =>
  request('/parkRoster/app/delByIds', { ids: id, accessCommunityId: here() }, post)

export const saveEntry = (entry: {
  id: string
  carNo: string
  carNoType: string
  rosterType: string
  isEnable: boolean
  startTime: string
  endTime: string
  remark: string
}) =>
  request(`/parkRoster/app/${entry.id ? 'updateById' : 'add'}`, { ...entry, accessCommunityId: here() }, post)
