// Tickets that users send to support, and the replies.
import { joinPhotos, type ChosenPicture } from '@/common/images'
import type { Tag } from '@/components/RecordCard.vue'
import { $t } from '@/locale'
import { request, load } from '@/request'

export interface TicketRow {
  id: string | number
  orderNo: string
  content: string
  status: number
  createTime: string
  /** Not 0 if there is a reply that the user hasn't read yet. */
  isUnreadReply: number
}

export interface Reply {
  content: string
  /** URLs of pictures, separated by commas. */
  contentPicture?: string
  createTime: string
  userType: number
}

export interface Ticket extends TicketRow {
  contentPicture?: string
  appFeedbackReplyList?: Reply[]
}

/** The status of a closed ticket. Nobody can reply to it any more. */
export const closed = 2
/** The tag for a ticket's status. An unread reply turns it red. */
export const stateOf = ({ status, isUnreadReply }: TicketRow): Tag => ({
  text:
    ([$t('Tobeanswered', '待回复'), $t('Replied', '已回复'), $t('closed1', '已关闭')][status] ?? '') +
    (isUnreadReply ? ' ●' : ''),
  colour: isUnreadReply ? 'red' : (['orange', 'green', 'grey'] as const)[status],
})
/** The `userType` of support staff. */
export const supportSide = 2

export const fetchTickets = (currPage: number) =>
  load<{ list: TicketRow[] }>('/appFeedback/app/list', { currPage })

export const fetchTicket = (id?: string) => load<Ticket>('/appFeedback/app/getById', { id })

const post = { method: 'POST' }

// Photos by position. Some positions may be empty.
type Photos = readonly (ChosenPicture | undefined)[]

export const sendTicket = (content: string, photos: Photos) =>
  request('/appFeedback/app/add', { content, contentPictureBase64: joinPhotos(photos, '||') }, post)

export const sendReply = (id: string | undefined, replyContent: string, photos: Photos) =>
  request(
    '/appFeedback/app/addReply',
    { id, replyContent, replyContentPictureBase64: joinPhotos(photos, '||') },
    post,
  )
