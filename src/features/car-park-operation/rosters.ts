// Cars that the car park treats in ways of their own: unwelcome, always welcome, expected.
import { $carNoTypeBoxList, $carNoTypeList, $objToArrayObj } from '@/common/codeTables'
import type { Rows } from '@/components'
import { currentCommunity } from '@/records'
import { ask } from '@/request'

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
export const rosterTypes = () => $objToArrayObj($carNoTypeBoxList())
export const isEnabled = ({ isEnable }: RosterEntry) => Number(isEnable) === 1

export type RosterChoice = { carNo: string; carNoType: string; rosterType: string }

const post = { method: 'POST' }
const here = () => currentCommunity()?.id

export const fetchRosters = (choice: RosterChoice, currPage: number) =>
  ask<Rows<RosterEntry>>(
    '/parkRoster/app/list',
    { ...choice, communityId: here(), pageSize: 10, currPage },
    { ...post, isShowLoading: false },
  )

export const removeEntry = ({ id }: RosterEntry) =>
  ask('/parkRoster/app/delByIds', { ids: id, accessCommunityId: here() }, post)

/** Adds one that has no id yet. */
export const saveEntry = (entry: {
  id: string
  carNo: string
  carNoType: string
  rosterType: string
  isEnable: boolean
  startTime: string
  endTime: string
  remark: string
}) => ask(`/parkRoster/app/${entry.id ? 'updateById' : 'add'}`, { ...entry, accessCommunityId: here() }, post)
