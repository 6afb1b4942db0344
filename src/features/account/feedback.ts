// What users tell the support, and its answers.
import type { ChosenPicture } from '@/common/images'
import type { Tag } from '@/components/RecordCard.vue'
import { $t } from '@/locale'
import { ask } from '@/request'

export interface TicketRow {
  id: string | number
  orderNo: string
  content: string
  status: number
  createTime: string
  /** Other than 0: an answer that the user hasn't read yet. */
  isUnreadReply: number
}

export interface Reply {
  content: string
  /** Addresses, joined by ",". */
  contentPicture?: string
  createTime: string
  userType: number
}

export interface Ticket extends TicketRow {
  contentPicture?: string
  appFeedbackReplyList?: Reply[]
}

/** The status after which nobody answers any more. */
export const closed = 2
/** An answer that hasn't been read stands out. */
export const stateOf = ({ status, isUnreadReply }: TicketRow): Tag => ({
  text:
    ([$t('Tobeanswered', '待回复'), $t('Replied', '已回复'), $t('closed1', '已关闭')][status] ?? '') +
    (isUnreadReply ? ' ●' : ''),
  colour: isUnreadReply ? 'red' : (['orange', 'green', 'grey'] as const)[status],
})
/** The `userType` of the support. */
export const supportSide = 2

export const fetchTickets = (currPage: number) =>
  ask<{ list: TicketRow[] }>('/appFeedback/app/list', { currPage }, { isShowLoading: false })

export const fetchTicket = (id?: string) =>
  ask<Ticket>('/appFeedback/app/getById', { id }, { isShowLoading: false })

const post = { method: 'POST' }

/** Photos by their places, some of which may be empty. */
type Photos = readonly (ChosenPicture | undefined)[]

const joinPictures = (photos: Photos) => photos.map((photo) => photo?.imageBase64).join('||')

export const sendTicket = (content: string, photos: Photos) =>
  ask('/appFeedback/app/add', { content, contentPictureBase64: joinPictures(photos) }, post)

export const sendReply = (id: string | undefined, replyContent: string, photos: Photos) =>
  ask(
    '/appFeedback/app/addReply',
    { id, replyContent, replyContentPictureBase64: joinPictures(photos) },
    post,
  )
