// People who charge at the site for free, or without the service fee.
import { loadAtSite, requestAtSite } from '@/common/chargingSite'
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
  loadAtSite<Rows<FreePerson>>('/wyEmpProperty/app/getCurUserDeptlist', { pageSize: 50, freeChgType })
export const addFreePerson = (person: { name: string; phone: string; gender: string; freeChgType: string }) =>
  requestAtSite('/wyEmpProperty/app/addCurUserDept', person, { method: 'POST' })
export const removeFreePerson = ({ id }: FreePerson) =>
  requestAtSite('/wyEmpProperty/app/delByIds', { ids: id }, { method: 'POST' })
