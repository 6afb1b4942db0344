// The form with which a resident invites a visitor.
import { watch } from 'vue'
import { fetchOwnDoors } from '@/common/doors'
import { durationText, minuteText, momentOf, placePath } from '@/common/format'
import { fetchCommunityById, fetchOwnRooms } from '@/common/places'
import { $checkIDNumber } from '@/common/certificates'
import { isAcceptedPhone } from '@/common/validation'
import type { Check } from '@/components'
import { $t, currentLocale } from '@/locale'
import { $showToast, onShow } from '@/navigation'
import { $getHomeInfo, currentCommunity, currentFunctionConfig } from '@/records'
import { request } from '@/request'
import { usageLimitText, readFlags, type Flags, type Visit } from './visits'

/** The place to visit: a room, or doors, whose serials are joined with ",". */
export interface Place {
  name: string
  communityId?: string
  roomId?: string
  devSn?: string
}

/**
 * Finds the place that a link names by ids among the user's own rooms or doors. Its name includes the community if that
 * isn't the current one.
 */
export async function findPlace({ communityId = '', roomId, devSn = '' }: Partial<Place>) {
  const isCurrentCommunity = String(communityId) === String(currentCommunity()?.id)
  const community = isCurrentCommunity ? '' : (await fetchCommunityById(communityId)).data?.name
  if (community === undefined) return
  if (roomId) {
    const { data } = await fetchOwnRooms(communityId)
    const room = data?.find(({ id }) => String(id) === roomId)
    return room && { communityId, roomId, name: placePath(community, room.buildingName, room.name) }
  }
  const { data } = await fetchOwnDoors(communityId)
  const doors = data.filter((door) => devSn.split(',').includes(door.devSn))
  const join = (field: 'devSn' | 'doorName') => doors.map((door) => door[field]).join()
  return doors.length
    ? { communityId, devSn: join('devSn'), name: placePath(community, join('doorName')) }
    : undefined
}

export interface Invitation {
  place?: Place
  name: string
  phone: string
  gender: string
  certNo: string
  carNumber: string
  visitReason: string
  faceFileBase64: string
  /** "YYYY-MM-DD HH:mm". */
  start: string
  end: string
  /** How often the pass opens a door. "0": without limit. */
  usageLimit: string
}

const usualLength = 2 * 3_600_000
const usualEnd = (start: string) => minuteText(momentOf(start) + usualLength)

/** From now on for two hours. */
export function nextTwoHours() {
  const start = minuteText()
  return { start, end: usualEnd(start) }
}

/**
 * Updates the times of a form that may stay open for hours. Whenever the page shows, the visit starts now if the user
 * hasn't chosen other times, or if the chosen ones are over. The returned function does the same at once, and says
 * whether the user's choice stays.
 */
export function useTimesRefresh(
  form: Pick<Invitation, 'start' | 'end'>,
  usual = nextTwoHours,
  end = () => form.end,
) {
  let suggested = usual()
  function refreshTimes() {
    const times = usual()
    const isChosen = form.start !== suggested.start || form.end !== suggested.end
    const stays = isChosen && end() > times.start
    if (!stays) Object.assign(form, (suggested = times))
    return stays
  }
  onShow(refreshTimes)
  return refreshTimes
}

export interface InvitationRules {
  required: Flags
  hidden: Flags
  /** 0: a plate, if `required` says so. 1: either a photo of the face or a plate. */
  visRegisterMode?: number
}

/** Which fields the community requires, and which it hides. */
export function invitationRules(): InvitationRules {
  const home = $getHomeInfo()
  return {
    required: { roomId: true, certNo: true, carNo: false, ...readFlags(home?.visFieldCtrlDto) },
    hidden: readFlags(home?.visFieldHideCtrlDto),
    visRegisterMode: currentFunctionConfig().visRegisterMode as number | undefined,
  }
}

/** For how long and how often a pass can be used. */
export function passLimits() {
  const config = currentFunctionConfig()
  const [longest] = (config.tempPwdUsageTimeList as { key: string; value: string }[] | undefined) ?? []
  const usageLimits = (config.tempPwdUsageCountList as string[] | undefined) ?? [
    '1',
    '2',
    '4',
    '8',
    '16',
    '32',
    '0',
  ]
  return {
    /** In seconds. 0: without limit. */
    longest: Number(longest?.key) || 0,
    longestText: currentLocale().startsWith('zh')
      ? longest?.value && `（${longest.value}）`
      : durationText({ hour: Number(longest?.key) / 3600 }) || longest?.value,
    usageLimits: usageLimits.map((limit) => ({ key: String(limit), value: usageLimitText(limit) })),
  }
}

/** The message for the user if the times of the visit are invalid. */
export function periodFault({ start, end }: Pick<Invitation, 'start' | 'end'>, longest = 0) {
  if (end < start) return $t('end_time_toast', '结束时间不能小于开始时间')
  if (longest && momentOf(end) - momentOf(start) > longest * 1000)
    return $t('exceed_time_toast', '超出最大可选时长')
}

/**
 * Whenever the times of the visit are invalid, sets the end to `endFor(start)`, by default two hours later. The user is
 * told why, unless they have only changed the start. Such an end then follows the start until they choose another.
 * Returns the function that changes the end.
 */
export function usePeriodCorrection(form: Pick<Invitation, 'start' | 'end'>, longest = 0, endFor = usualEnd) {
  let correctedEnd = ''
  const correctEnd = () => (form.end = correctedEnd = endFor(form.start))
  watch(
    () => form.start,
    () => {
      if (form.end === correctedEnd || periodFault(form, longest)) correctEnd()
    },
    { flush: 'sync' },
  )
  return function pickEnd(end: string) {
    form.end = end
    const fault = periodFault(form, longest)
    if (!fault) return
    correctEnd()
    $showToast(fault)
  }
}

export function invitationChecks(
  { place, phone, certNo, carNumber, faceFileBase64 }: Invitation,
  { required, hidden, visRegisterMode }: InvitationRules,
): Check[] {
  const wantsCertNo = required.certNo && !hidden.certNo
  return [
    [place || !required.roomId, $t('vis.authorize-toast', '请选择楼栋/门禁')],
    [!phone || isAcceptedPhone(phone), $t('correct_phone', '请输入正确手机号')],
    [certNo || !wantsCertNo, $t('house.cert-num-placeholder', '请输入身份证号')],
    [!wantsCertNo || $checkIDNumber(certNo), $t('correct_id', '请输入正确的身份证号')],
    [carNumber || visRegisterMode !== 0 || !required.carNo, $t('vis.coupon-placeholder', '请输入车牌号码')],
    [carNumber || faceFileBase64 || visRegisterMode !== 1, '请上传人脸图片或者填写车牌号码'],
  ]
}

export function invite({ place, start, end, usageLimit, ...visitor }: Invitation) {
  return request<Visit>(
    '/visEmpVisitor/app/register',
    {
      ...visitor,
      name: visitor.name.trim(),
      mobile: visitor.phone,
      communityId: place?.communityId ?? currentCommunity()?.id,
      ...(place?.roomId ? { roomId: place.roomId } : { devSns: place?.devSn ?? '' }),
      accStartdatetime: `${start}:00`,
      accEnddatetime: `${end}:00`,
      accUsableCount: Number(usageLimit) || 0,
    },
    { method: 'POST' },
  )
}

/** The text that the resident sends to the visitor. */
export const invitationText = (
  { place, start, end, usageLimit }: Invitation,
  { visitedPlace, tempPwd }: Pick<Visit, 'visitedPlace' | 'tempPwd'>,
) =>
  [
    `[${place?.name ?? visitedPlace ?? ''}] ${$t('vis.your-temporary-access-code', '您的临时门禁通行码')}：`,
    `${$t('password', '密码')}：${tempPwd ?? ''} `,
    `${$t('available_times', '可用次数')}: ${usageLimitText(usageLimit)} `,
    `${$t('validity', '有效期')}：${start} ~ ${end} `,
    `[${$t('click_view_qr_code', '点击查看二维码')}]`,
  ].join('newline')
