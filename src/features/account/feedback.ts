// What users tell the support, and its answers.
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
/** The `userType` of the support. */
export const supportSide = 2

export const fetchTickets = (currPage: number) =>
  ask<{ list: TicketRow[] }>('/appFeedback/app/list', { currPage }, { isShowLoading: false })

export const fetchTicket = (id?: string) => ask<Ticket>('/appFeedback/app/getById', { id })

/** Pictures travel as Base64 texts in the order of their places; an emptied place keeps its separator. */
export const joinPictures = (pictures: readonly string[]) => pictures.join('||')

const post = { method: 'POST' }

export const sendTicket = (content: string, pictures: readonly string[]) =>
  ask('/appFeedback/app/add', { content, contentPictureBase64: joinPictures(pictures) }, post)

export const sendReply = (id: string | undefined, replyContent: string, pictures: readonly string[]) =>
  ask(
    '/appFeedback/app/addReply',
    { id, replyContent, replyContentPictureBase64: joinPictures(pictures) },
    post,
  )

export const splitPictures = (addresses?: string) => addresses?.split(',').filter(Boolean) ?? []
