// Requests to carry goods out of the community, and the decisions of property staff.
import { joinPhotos, type ChosenPicture } from '@/common/images'
import type { Tag } from '@/components/RecordCard.vue'
import { $t } from '@/locale'
import { currentCommunity } from '@/records'
import { listOf, load, recoverIfLost, request } from '@/request'

export interface Good {
  name: string
  number: string
}

export interface Permit {
  id: string
  roomName: string
  phone: string
  /** "YYYY-MM-DD" */
  deliveryDate: string
  goodsList: Good[]
  goodsPicture?: string
  reviewStatus: number
  reviewResult?: string
  createTime: string
}

export const [pending, passed, rejected] = [0, 1, 2] as const

/** `waiting` is the text for an undecided request, which differs between residents and staff. */
export const stateOf = ({ reviewStatus }: Permit, waiting = $t('to_audit', '正在审核')): Tag =>
  [
    { text: waiting, colour: 'orange' as const },
    { text: $t('Approved', '已通过审批'), colour: 'green' as const },
    { text: $t('Notapproved', '未通过审批'), colour: 'red' as const },
  ][reviewStatus] ?? {}

/** `key` is the server's code for the state. "-1": all. */
export const tabs = () => [
  { key: '-1', value: $t('whole', '全部') },
  { key: String(pending), value: $t('reviewed', '待审核') },
  { key: String(passed), value: $t('property.Approved', '通过') },
  { key: String(rejected), value: $t('Failed', '未通过') },
]

const post = { method: 'POST' }

export const fetchOwnPermits = () =>
  load<Permit[]>('/appGoodsRelease/app/listByUser', { communityId: currentCommunity()?.id }, post)

export const fetchPermits = (status: string) =>
  load<Permit[]>('/appGoodsRelease/app/listByWyEmp', { communityId: currentCommunity()?.id, status }, post)

interface PermitRequest {
  roomId: string
  roomName: string
  deliveryDate: string
  goods: Good[]
  photos: ChosenPicture[]
}

export const sendPermit = ({ goods, photos, ...fields }: PermitRequest) =>
  request(
    '/appGoodsRelease/app/add',
    {
      ...fields,
      goods: JSON.stringify(goods),
      goodsPictureBase64: joinPhotos(photos, '||'),
    },
    { method: 'POST' },
  )

/** The next request takes the place of this one, so staff mustn't tap again because an answer got lost. */
export const review = ({ id }: Permit, reviewStatus: number, reviewResult = '') =>
  recoverIfLost(
    request('/appGoodsRelease/app/updateById', { id, reviewStatus, reviewResult }, post),
    async () => (await listOf(fetchPermits(String(reviewStatus)))).data.some((permit) => permit.id === id),
  )
