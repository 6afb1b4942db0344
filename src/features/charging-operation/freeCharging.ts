// People who charge at the site for free, or without the service fee.
import { askAtSite, post, quietly } from '@/common/chargingSite'
import type { Rows } from '@/components'

/** Each `key` is a value of `freeChgType`. */
export const freeKinds = [
  { key: '1', value: '免费充电' },
  { key: '2', value: '免服务费' },
]

export interface FreePerson {
  id: string
  name?: string
  phone?: string
  genderName?: string
  freeChgType?: number
  deptName?: string
}

export const fetchFreePersons = (freeChgType: string) =>
  askAtSite<Rows<FreePerson>>('/wyEmpProperty/app/getCurUserDeptlist', { pageSize: 50, freeChgType }, quietly)
export const addFreePerson = (person: { name: string; phone: string; gender: string; freeChgType: string }) =>
  askAtSite('/wyEmpProperty/app/addCurUserDept', person, post)
export const removeFreePerson = ({ id }: FreePerson) =>
  askAtSite('/wyEmpProperty/app/delByIds', { ids: id }, post)
