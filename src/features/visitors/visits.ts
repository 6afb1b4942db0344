// Visits, their reviews, and the passes that open the doors for visitors.
import { cutText, validPhone, durationText, momentOf, textLines, withSeconds } from '@/common/format'
import type { Tag } from '@/components/RecordCard.vue'
import { $t } from '@/locale'
import { decode, encode, openPage } from '@/navigation'
import { $getHomeInfo, currentCommunity, homeDataOf, type Community } from '@/records'
import { request, load, type Answer, type RequestOptions } from '@/request'

export interface Visit {
  id: string
  communityId: string
  communityName?: string
  name?: string
  phone?: string
  /** 0 male, 1 female. */
  gender?: number | string
  certNo?: string
  carNumber?: string
  faceImage?: string
  visitReason?: string
  visitedEmp?: string
  visitedPlace?: string
  roomId?: string
  doorId?: string
  /** "YYYY-MM-DD HH:mm:ss". */
  accStartdatetime?: string
  accEnddatetime?: string
  /** How often the pass opens a door. 0: without limit. */
  accUsableCount?: number
  reviewStatus: number
  reviewResult?: string
  reviewTime?: string
  tempPwd?: string
  /** Content of the QR code. */
  tempCode?: string
  shareUrl?: string
}

export const [pending, approved, rejected] = [0, 1, 2] as const

export const stateOf = ({ reviewStatus }: Visit): Tag =>
  reviewStatus === pending
    ? { text: $t('to_audit', '待审核'), colour: 'orange' }
    : reviewStatus === approved
      ? { text: $t('property.Approved', '已通过'), colour: 'green' }
      : { text: $t('rejected', '已驳回'), colour: 'grey' }

/** Values of `terminalApplyType`: the visits that the user has registered, or those that the user reviews. */
export const [registered, toReview] = [1, 6] as const

export interface VisitFilter {
  currPage: number
  reviewStatus?: string
  keywordSearch?: string
  terminalApplyType?: number
  communityId?: string
}

const ownCommunity = () => ({ communityId: currentCommunity()?.id })

export const fetchVisits = (filter: VisitFilter, path = '/visEmpVisitor/app/list') =>
  load<{ list: Visit[]; totalCount?: number }>(path, { ...ownCommunity(), pageSize: 10, ...filter })

export const fetchVisit = (id?: string) => load<Visit>('/visEmpVisitor/app/getById', { id })

export interface Decision {
  id: string
  communityId?: string
  reviewStatus: number
  /** Reason for a rejection. */
  reviewResult?: string
}

// For how many hours the pass is valid.
const lengthOf = ({ accStartdatetime, accEnddatetime }: Visit) =>
  Math.round((momentOf(accEnddatetime) - momentOf(accStartdatetime)) / 3600_000)
/**
 * Visits of more than a day need a confirmation: if the end is years away, it is easy to overlook the year. If a time
 * can't be read, the visit counts as one of them.
 */
export const isLongerThanOneDay = (visit: Visit) => !(lengthOf(visit) <= 24)

export const approvalQuestion = (visit: Visit) =>
  textLines(
    $t('whether_passes', '是否通过'),
    visit.visitedPlace,
    validPhone(visit.phone),
    cutText(visit.carNumber),
    visit.accStartdatetime,
    visit.accEnddatetime,
    durationText({ hour: lengthOf(visit) }),
  )

/** Sends a request about visits to a community, which may not be the current one. */
async function requestIn<Data>(
  communityId = currentCommunity()?.id,
  path: string,
  fields = {},
  options?: RequestOptions,
) {
  const isCurrent = String(communityId) === String(currentCommunity()?.id)
  const find = () => request<Community>('/sqCommunity/app/getByCommunityId', { communityId }, options)
  const answer = isCurrent ? undefined : await find()
  if (answer && answer.code !== 0) return answer as Answer<never>
  const community = answer?.data
  const header = community && { communityId: community.id, companyId: String(community.companyId ?? '') }
  return request<Data>(path, fields, { ...options, header })
}

export const review = (decision: Decision, visitedCommunityId?: string) =>
  requestIn(visitedCommunityId, '/visEmpVisitor/app/reviewById', { ...decision })

/** The requests that the user has yet to review. Without an `id`, there are none. */
export interface PendingVisits {
  id?: string
  count?: number
  nextId?: string
}

export const fetchPendingVisits = (communityId?: string) =>
  requestIn<PendingVisits>(communityId, '/visEmpVisitor/app/getNotReviewedData', {}, { isShowLoading: false })

/** The pass of an appointment. Its `id` isn't that of the visit. */
export interface AppointmentPass {
  id: string
  tempPwd?: string
  tempCode?: string
  address?: string
  visitorPhone?: string
  memo?: string
  startDate?: string
  endDate?: string
}

export const savePassPeriod = (id: string, { startDate, endDate }: { startDate: string; endDate: string }) =>
  request('/accVisitorAppointment/app/updateById', {
    id,
    startDate: withSeconds(startDate),
    endDate: withSeconds(endDate),
  })

export interface ReviewRights {
  /** Whether the user may review visits to doors and rooms. */
  accEmpisReview?: unknown
  /** Whether the user may review visits by car. */
  parkEmpisReview?: unknown
}

/** Whether the user may review the visit. Without `rights`, they can try, and the server decides. */
export function mayReview(visit: Visit, rights?: ReviewRights) {
  if (visit.reviewStatus !== pending) return false
  if (!rights) return true
  if ((visit.doorId || visit.roomId) && !rights.accEmpisReview) return false
  return !visit.carNumber || Boolean(rights.parkEmpisReview)
}

/** The user's rights, or undefined for a community whose home data isn't stored. */
export function storedReviewRights(communityId?: string) {
  const home = communityId ? homeDataOf(communityId) : $getHomeInfo()
  return home?.visReviewUserTypeDto as ReviewRights | undefined
}

/** The fields of a visit that a community can require or hide. Each is shown unless a switch hides it. */
type SwitchedField =
  | 'name'
  | 'gender'
  | 'certNo'
  /** `carNumber` in the visit itself. */
  | 'carNo'
  | 'faceFileBase64'
  | 'visitedEmp'
  | 'roomId'
  | 'visitReason'
  /** Start and end. */
  | 'apptTime'

export type Flags = Partial<Record<SwitchedField, boolean>>

/** Reads a community's switches, which the server sends as "0" and "1", as numbers or as booleans. */
export const readFlags = (flags: unknown): Flags =>
  Object.fromEntries(
    Object.entries(flags ?? {}).map(([name, value]) => [name, value !== false && String(value) !== '0']),
  )

export const usageLimitText = (count: number | string = 0) =>
  Number(count) ? String(count) : $t('vis.unlimited', '无限')

/** The text that a reviewer sends to the visitor. */
export const reviewedText = ({ visitedPlace, tempPwd, accEnddatetime }: Visit) =>
  [
    $t('msg_content_one', '管理员已为您申请'),
    visitedPlace,
    $t('msg_content_two', '临时开门密码,密码是'),
    tempPwd,
    $t('msg_content_three', ',请在有效时间'),
    accEnddatetime,
    $t('msg_content_four', '之前使用,切勿将密码泄露于他人'),
  ].join('')

const passOf = (visit: Visit, text: string) => ({
  pwd: visit.tempPwd,
  qrcode: visit.tempCode,
  shareUrl: visit.shareUrl,
  /** URL-encoded, with "newline" for each line break. */
  content: encode(text),
  room: encode(visit.visitedPlace ?? ''),
  authorizedName: visit.visitedPlace,
  startDate: visit.accStartdatetime,
  endDate: visit.accEnddatetime,
  memo: visit.visitReason,
  phone: visit.phone,
  usableCount: visit.accUsableCount ?? 0,
  /** Not a time, in spite of its name: says how often the pass opens a door. */
  visitTime: usageLimitText(visit.accUsableCount),
})

/** A pass, as handed to the page that shows it. */
export type Pass = ReturnType<typeof passOf>

export const openPass = (visit: Visit, text = reviewedText(visit)) =>
  openPage('/sub-package1/pages/vis-pwd/vis-pwd', { index: passOf(visit, text) })

/** The text and link that the user shares or copies. */
export const sharedText = ({ content, shareUrl }: Partial<Pass>) => ({
  text: decode(content ?? '').replaceAll('newline', '\n'),
  url: String(shareUrl ?? '').trim(),
})
