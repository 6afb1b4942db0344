// Applications to join a room, which property staff review.
import type { Application } from '@/features/households'
import { currentCommunity } from '@/records'
import { ask } from '@/request'

const here = () => ({ communityId: currentCommunity()?.id })

export const fetchApplications = (choice: {
  reviewStatus: string
  keywordSearch: string
  createDate: string
  currPage: number
}) =>
  ask<{ list: Application[] }>(
    '/persIdentityAuth/app/listByWyEmp',
    { ...here(), ...choice, pageSize: 5 },
    { isShowLoading: false },
  )

export const review = ({ id }: Application, reviewStatus: number, reviewResult = '') =>
  ask('/persIdentityAuth/app/reviewTenement', { ...here(), id, reviewStatus, reviewResult })
