// Comments and likes on notes, activities and products.
import { request, load } from '@/request'

/** The server's codes for what a comment or a like refers to. */
export const [product, comment, reply, activity, note] = [1, 3, 4, 5, 6] as const

export interface Target {
  id: string
  type: number
}

export interface Likable {
  id: string
  likes?: number
  /** 1: the user has liked it. */
  IS_PRAISE?: number | string
}

export interface Comment extends Likable {
  commentUserNickname: string
  commentUserAvatar?: string
  /** 2: this is a reply to `toUserNickname`. */
  commentType?: number
  toUserNickname?: string
  comentContent: string
  createTime: string
  replies?: number
  subComment?: Comment[]
}

export interface Liker {
  likeUserNickname: string
  likeUserAvatar?: string
  createTime: string
}

/** If the target is a comment, this loads its replies. */
export const fetchComments = ({ id, type }: Target, currPage: number, pageSize: number) =>
  load<{ list: Comment[]; totalCount: number }>('/omComment/app/list', {
    pid: id,
    commentTargetType: type,
    ascs: 'id',
    descs: 'createTime',
    currPage,
    pageSize,
  })

export const sendComment = ({ id, type }: Target, content: string) =>
  request('/omComment/app/comment', { commentTargetId: id, commentTargetType: type, content })

export const addLike = ({ id, type }: Target) =>
  request('/omComment/app/like', { likeTargetId: id, likeTargetType: type }, { isShowLoading: false })

export const fetchLikers = (noteId: string) =>
  load<{ list: Liker[] }>('/OmCommentLikeLog/app/list', { likeTargetId: noteId, likeTargetType: note })
