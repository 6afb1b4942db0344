// Applications to join a room, which property staff review.
import type { Application } from '@/features/households'
import { currentCommunity } from '@/records'
import { request, load } from '@/request'

const here = () => ({ communityId: currentCommunity()?.id })

export const fetchApplications = (filter: {
  reviewStatus: string
  keywordSearch: string
  createDate: string
  currPage: number
}) =>
  load<{ list: Application[] }>('/persIdentityAuth/app/listByWyEmp', { ...here(), ...filter, pageSize: 5 })

export const review = ({ id }: Application, reviewStatus: number, reviewResult = '') =>
  request('/persIdentityAuth/app/reviewTenement', { ...here(), id, reviewStatus, reviewResult })
