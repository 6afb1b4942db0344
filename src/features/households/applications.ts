// Applications to join a room: their states, their texts, and the requests for them.
import { $getGenderObj } from '@/common/codeTables'
import { $replaceText } from '@/common/edition'
import { cutText, validPhone, placePath, textLines } from '@/common/format'
import type { Tag } from '@/components/RecordCard.vue'
import { $t } from '@/locale'
import { $getUserInfo } from '@/records'
import { request, load } from '@/request'
import { tenant } from './joining'
import { identityText } from './rooms'

/** `linesOf` labels the fields for the pages. Those that matter for a decision also belong in `applicationSummary`. */
export interface Application {
  id: string
  communityId: string
  communityName: string
  buildingName: string
  roomName: string
  /** 0 with the form, 1 by face, 2 if a member of the room has applied for someone else. */
  authType: number
  realName: string
  gender: number
  phone: string
  /** Phone number of the account that has applied. */
  appUserPhone?: string
  identityType: number
  certNo?: string
  cardNo?: string
  faceImage?: string
  reviewStatus: number
  reviewResult?: string
  rentStartTime?: string
  rentEndTime?: string
  /** 2 if a member applies to stay longer. */
  applyWay?: number
  createTime?: string
  reviewTime?: string
}

export const [pending, approved, rejected, withdrawn] = [0, 1, 2, 3] as const

const states = (): Record<number, Tag> => ({
  [pending]: { text: $t('reviewed', '待审核'), colour: 'orange' },
  [approved]: { text: $t('review_passed', '审核通过'), colour: 'green' },
  [rejected]: { text: $t('application_rejected', '驳回'), colour: 'red' },
  [withdrawn]: { text: $t('house.revoked', '已撤回'), colour: 'grey' },
})
export const stateOf = ({ reviewStatus }: Application) => states()[reviewStatus]

export const placeOf = ({ communityName, buildingName, roomName }: Application) =>
  placePath(communityName, buildingName, roomName)

/** The lines that a page can show of an application, each with its label and value. Missing values are empty. */
export const linesOf = (application: Application) => ({
  authType: [
    $t('authType', '认证方式'),
    [
      $t('house.identity-verification', '身份认证'),
      $t('face_authentication', '人脸认证'),
      $t('house.add-household', '添加成员'),
    ][application.authType],
  ],
  realName: [$t('name', '姓名'), application.realName],
  identityType: [
    $t('identity', '身份类型'),
    application.identityType ? identityText(application.identityType) : undefined,
  ],
  /** For reviewers, who also see the type 0 (resident). */
  anyIdentity: [$t('identity', '身份类型'), identityText(application.identityType ?? -1)],
  gender: [$t('gender', '性别'), $getGenderObj()[application.gender]],
  phone: [$t('phone', '手机号'), application.phone],
  appUserPhone: [$t('house.phone', '申请人手机'), application.appUserPhone],
  certNo: [$t('cert_num', '证件号'), application.certNo],
  cardNo: [$t('cardNo', '卡号'), application.cardNo],
  rentStartTime: [$replaceText($t('checkin_time', '入住时间')), application.rentStartTime],
  rentEndTime: [$t('end_time', '到期时间'), application.rentEndTime],
  /** For staff: the label shows whether a member applies to stay longer. */
  requestedEndTime: [
    application.applyWay === 2 && application.reviewStatus === pending
      ? '延期时间'
      : $t('end_time', '到期时间'),
    application.rentEndTime,
  ],
  createTime: [$t('create_time', '申请时间'), application.createTime],
  reviewTime: [$t('review_time', '审核时间'), application.reviewTime],
  reviewResult: [
    $t('reject_reason', '驳回原因'),
    application.reviewStatus === rejected ? application.reviewResult?.trim() : undefined,
  ],
})
export type Line = keyof ReturnType<typeof linesOf>

/** The text for a review dialog: whom it is about, and what an approval grants. `firstLine` replaces the name. */
export function applicationSummary(application: Application, firstLine?: string) {
  const { realName, anyIdentity, rentEndTime } = linesOf(application)
  const isTenant = String(application.identityType) === tenant
  const end = rentEndTime[1] || (isTenant ? $t('permanent', '永久有效') : '')
  return textLines(
    firstLine ?? `${realName[0]}：${cutText(realName[1]) ?? ''}`,
    placeOf(application),
    ...new Set([validPhone(application.phone), validPhone(application.appUserPhone)]),
    anyIdentity[1],
    end && `${rentEndTime[0]}：${end}`,
  )
}

export const fetchApplications = () => load<{ list: Application[] }>('/persIdentityAuth/app/list')
/** Applications of others to live in the user's rooms. */
export const fetchTenantApplications = (communityId: string) =>
  load<Application[]>('/persIdentityAuth/app/getTenementList', { communityId })
export const fetchApplication = (id: string) => load<Application>('/persIdentityAuth/app/getById', { id })

export const withdraw = ({ id }: Application) => request('/persIdentityAuth/app/revocationAuth', { id })
export const remove = ({ id }: Application) => request('/persIdentityAuth/app/delByIds', { ids: id })

/** Sends the landlord's decision, without a reason. */
export const decide = ({ id, communityId }: Application, reviewStatus: number) =>
  request('/persIdentityAuth/app/reviewTenement', {
    id,
    communityId,
    reviewStatus,
    reviewUserId: $getUserInfo()?.id,
    reviewResult: ' ',
  })
