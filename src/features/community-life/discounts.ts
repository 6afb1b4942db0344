// Offers near the community that residents recommend. The property office reviews them first.
import { currentCommunity } from '@/records'
import { request, load } from '@/request'

export interface Discount {
  id: string
  name: string
  /** HTML. */
  content: string
  status: number
  createTime: string
  appUserName?: string
  appUserAvatar?: string
}

export const [inReview, passed, rejected] = [0, 1, 2] as const

export const submitDiscount = (name: string, content: string) =>
  request(
    '/omCoupon/app/add',
    { name, content, communityId: currentCommunity()?.id ?? '' },
    { method: 'POST' },
  )

export const fetchOwnDiscounts = (status: string) =>
  load<Discount[]>('/omCoupon/app/getCurrentAppUserCoupon', { status }, { method: 'POST' })

export const deleteDiscount = ({ id }: Discount) =>
  request('/omCoupon/app/delByIds', { ids: id }, { method: 'POST' })

export interface DiscountFilter {
  /** "0": in review, "-1": reviewed. */
  status: string
  keywordSearch: string
  /** "YYYY-MM-DD" */
  createDate: string
}

export const fetchDiscounts = (filter: DiscountFilter, currPage: number) =>
  load<{ list: Discount[] }>('/omCoupon/app/listByWyEmp', {
    ...filter,
    communityId: currentCommunity()?.id,
    currPage,
    pageSize: 5,
  })

export const reviewDiscount = ({ id }: Discount, status: number, rejectReason?: string) =>
  request('/omCoupon/app/updateById', { id, status, rejectReason })
