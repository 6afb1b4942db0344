// Complaints and suggestions of residents, and the replies of the property office.
import { joinPhotos, type ChosenPicture } from '@/common/images'
import type { Tag } from '@/components/RecordCard.vue'
import { $t } from '@/locale'
import { currentCommunity } from '@/records'
import { request, load } from '@/request'

/** From the property office or from the resident. */
export interface ComplaintReply {
  appAvatar?: string
  nickname?: string
  phone?: string
  content: string
  createTime: string
}

export interface Complaint {
  id: string
  content: string
  createTime: string
  status: number
  empName?: string
  phone: string
  /** Rooms as "name|identity", joined with ",". */
  roomName?: string
  contentPicture?: string
  appComplaintReplyList?: ComplaintReply[]
}

export const stateOf = ({ status }: Complaint): Tag =>
  [
    { text: $t('Tobeanswered', '待回复'), colour: 'orange' as const },
    { text: $t('Replied', '已回复'), colour: 'green' as const },
  ][status] ?? {}

const post = { method: 'POST' }

export const fetchOwnComplaints = () =>
  load<Complaint[]>('/appComplaint/app/listByUser', { communityId: currentCommunity()?.id }, post)

/** All complaints of the community, for its property staff. */
export const fetchAllComplaints = () =>
  load<Complaint[]>('/appComplaint/app/listByWyEmp', { communityId: currentCommunity()?.id }, post)

export const fetchComplaint = (id?: string) => load<Complaint>('/appComplaint/app/getById', { id }, post)

export const sendComplaint = (phone: string, content: string, photos: readonly ChosenPicture[]) =>
  request(
    '/appComplaint/app/add',
    {
      communityId: currentCommunity()?.id,
      phone,
      content,
      contentPictureBase64: joinPhotos(photos, '||'),
    },
    { method: 'POST' },
  )

export const replyToComplaint = ({ id }: Complaint, replyContent: string) =>
  request('/appComplaint/app/addReply', { id, replyContent })
