// Applications to join a room, which property staff review.
import type { Application } from '@/features/households'
import { currentCommunity } from '@/records'
import { ask, load } from '@/request'

const here = () => ({ communityId: currentCommunity()?.id })

export const fetchApplications = (choice: {
  reviewStatus: string
  keywordSearch: string
  createDate: string
  currPage: number
}) =>
  load<{ list: Application[] }>('/persIdentityAuth/app/listByWyEmp', { ...here(), ...choice, pageSize: 5 })

export const review = ({ id }: Application, reviewStatus: number, reviewResult = '') =>
  ask('/persIdentityAuth/app/reviewTenement', { ...here(), id, reviewStatus, reviewResult })
