// The form with which a visitor asks for a visit. Each community decides which fields it has; only these are checked.
import { minuteText, momentOf } from '@/common/format'
import { isCertificateNumber } from '@/common/certificates'
import { isAcceptedPhone } from '@/common/validation'
import { $compressImage, $getImageSizeByBase64, type ChosenPicture } from '@/common/images'
import type { Check } from '@/components'
import { $t } from '@/locale'
import { decode } from '@/navigation'
import { chatSignInCode } from '@/platform/chatApp'
import { readStored, removeStored, store } from '@/platform/storage'
import { request, load } from '@/request'
import { readFlags, type Flags } from './visits'

const fromVisitors = { isForceLogin: false }

/** The community's settings for visitors. */
export interface VisitorSettings {
  id?: string | number
  /** 0: the visitor names a person and chooses one of their rooms. 1: the visitor chooses building and rooms. */
  visAuthMode?: number
  /** 0: `visFieldCtrlDto` says whether photo and plate are required. 1: one of them is. Otherwise, neither is. */
  visRegisterMode?: number
  /** In hours. -1: until the end of the day. -2: the visitor chooses. 0: two hours, and the form shows no times. */
  visDefaultDuration?: number
  /** 1: the visitor finds the person to visit by phone number. */
  isVerifyEmpPhone?: number
  visFieldCtrlDto?: unknown
  visFieldHideCtrlDto?: unknown
}

export interface VisitedCommunity {
  id: string
  name: string
  industryType?: number
  /** 1: the form has a field for a photo of the face. */
  isOpenWxminiUploadPhoto?: number
  sqCommunityParam?: VisitorSettings
}

const defaults: VisitorSettings = {
  visAuthMode: 0,
  visFieldCtrlDto: { name: 1, certNo: 1, roomId: 1, visitedEmp: 1 },
}

export const fetchCommunity = (aesCommunityId: string) =>
  load<VisitedCommunity>('/visEmpVisitor/h5/getCommunityByAesId', { aesCommunityId, ...fromVisitors })

export const fetchBuilding = (aesBuildingId: string) =>
  load<{ id: string; name: string; aesCommunityId: string }>('/sqBuilding/h5/getBuildingByAesId', {
    aesBuildingId,
    ...fromVisitors,
  })

/** A scanned code contains the encrypted id of a community or, after "D--", of a building. */
export function readScene(scene = '') {
  const [communityCode = '', buildingCode = ''] = scene.split('D--').map(decode)
  return buildingCode ? { buildingCode } : { communityCode }
}

export interface Appointment {
  person: { name: string; phone: string; gender: string; certType: string; certNo: string }
  photos: ChosenPicture[]
  carNumber: string
  /** In office parks only: the type of visitor. `remark` is then the company that they visit. */
  visEmpType: string
  remark: string
  visitReason: string
  visitedEmp: string
  visitedPhone: string
  empId: string
  /** 2: staff, who have no rooms. */
  visitedEmpType?: number
  buildingId: string
  buildingName: string
  /** Several ids are joined with ",". */
  roomId: string
  roomName: string
  /** "YYYY-MM-DD HH:mm". */
  start: string
  end: string
}

const later = (hours: number, from = Date.now()) => minuteText(from + hours * 3_600_000)
const endOfDay = (day: string) => `${day.slice(0, 10)} 23:59`

/** From now until the end of the day. */
export const restOfDay = () => ({ start: later(0), end: endOfDay(later(0)) })

// The person and the rooms to visit, which belong to one community.
const noDestination = {
  visitedEmp: '',
  visitedPhone: '',
  empId: '',
  visitedEmpType: undefined,
  buildingId: '',
  buildingName: '',
  roomId: '',
  roomName: '',
}

export const emptyAppointment = (): Appointment => ({
  person: { name: '', phone: '', gender: '', certType: '0', certNo: '' },
  photos: [],
  carNumber: '',
  visEmpType: '0',
  remark: '',
  visitReason: '',
  ...noDestination,
  ...restOfDay(),
})

/** In this one community, the times are fixed: from now until its offices close. */
export const hasFixedVisitTimes = ({ id }: Partial<VisitedCommunity>) => String(id) === '39000'

const officePark = 4
const staff = 2
const [untilMidnight, untilChosen] = [-1, -2]

export interface Offer {
  /** Whether a field is required, for those with a switch in the settings. */
  required: Flags
  photo: boolean
  name: boolean
  isOfficePark: boolean
  certNo: boolean
  gender: boolean
  plate: boolean
  /** Either a photo or a plate is required. */
  photoOrPlate: boolean
  /** How the visitor enters the person to visit. Undefined if the form doesn't ask for one. */
  person?: 'search' | 'byPhone' | 'plain'
  /** The visitor chooses building and rooms, on separate pages. */
  choosesRooms: boolean
  room: boolean
  reason: boolean
  times: boolean
  /** See `visDefaultDuration`. */
  duration: number
}

/** Which fields the form shows. */
export function offerOf(
  community: Partial<VisitedCommunity>,
  { person, visitedEmpType }: Pick<Appointment, 'person' | 'visitedEmpType'>,
  hasBuildingCode = false,
): Offer {
  const settings = community.sqCommunityParam ?? defaults
  const required = readFlags(settings.visFieldCtrlDto)
  const hidden = readFlags(settings.visFieldHideCtrlDto)
  if (settings.visRegisterMode !== 0) required.carNo = required.faceFileBase64 = false
  const photoOrPlate = settings.visRegisterMode === 1
  const choosesRooms = hasBuildingCode || settings.visAuthMode === 1
  const asksPhone = settings.visAuthMode !== 1 && Number(settings.isVerifyEmpPhone) === 1
  const duration = Number(settings.visDefaultDuration) || 0
  return {
    required,
    photoOrPlate,
    choosesRooms,
    duration,
    photo: Number(community.isOpenWxminiUploadPhoto) === 1 && (!hidden.faceFileBase64 || photoOrPlate),
    name: !hidden.name,
    isOfficePark: community.industryType === officePark,
    certNo: !hidden.certNo,
    gender:
      Boolean(required.certNo) &&
      !hidden.certNo &&
      !hidden.gender &&
      (person.certType !== '0' || person.certNo.length === 18),
    plate: !hidden.carNo || photoOrPlate,
    person: asksPhone ? 'byPhone' : hidden.visitedEmp ? undefined : choosesRooms ? 'plain' : 'search',
    room: !hidden.roomId && visitedEmpType !== staff,
    reason: !hidden.visitReason,
    times: !hidden.apptTime && duration !== 0,
  }
}

/** Clears the fields that the form doesn't show, as they may hold earlier input. */
export const withoutHiddenFields = (appointment: Appointment, offer: Offer): Appointment => ({
  ...appointment,
  person: {
    ...appointment.person,
    ...(offer.name ? {} : { name: '' }),
    ...(offer.certNo ? {} : { certType: '0', certNo: '', gender: '' }),
  },
  ...(offer.person ? {} : { visitedEmp: '', visitedPhone: '', empId: '' }),
  ...(offer.photo ? {} : { photos: [] }),
  ...(offer.plate ? {} : { carNumber: '' }),
  ...(offer.room ? {} : { roomId: '', roomName: '' }),
  ...(offer.reason ? {} : { visitReason: '' }),
  ...(offer.isOfficePark ? {} : { visEmpType: '0', remark: '' }),
})

/** The end of the visit, for the form as well as for the request. */
export function endOf({ start, end }: Pick<Appointment, 'start' | 'end'>, duration: number) {
  if (duration === untilChosen) return end
  return duration === untilMidnight ? endOfDay(start) : later(duration || 2, momentOf(start))
}

/** Says how long after the request the visit is valid. Empty if the visitor chooses the end. */
export const validityText = (duration: number) =>
  duration === untilChosen
    ? ''
    : `提交后${duration === untilMidnight ? '当天' : `${duration || 2}小时`}内有效`

export function appointmentChecks(
  appointment: Appointment,
  offer: Offer,
  { id, industryType }: Partial<VisitedCommunity>,
): Check[] {
  const { person, photos, carNumber } = appointment
  const { required } = offer
  // Also true for a field that is hidden or optional.
  const isFilled = (field: keyof Flags, isShown: unknown, value: unknown) =>
    value || !isShown || !required[field]
  return [
    [isFilled('faceFileBase64', offer.photo, photos.length), $t('vis.upload-toast', '请上传人脸照片')],
    [isFilled('carNo', offer.plate, carNumber), $t('vis.coupon-placeholder', '请输入车牌号码')],
    [!offer.photoOrPlate || photos.length || carNumber, '请上传人脸图片或者填写车牌号码'],
    [person.name.trim() || !offer.name, $t('name_placeholder', '请输入姓名')],
    [person.phone, $t('mobile.phone-placeholder', '请输入手机号码')],
    [isAcceptedPhone(person.phone), $t('correct_phone', '请输入正确手机号')],
    [
      isFilled('certNo', offer.certNo, person.certNo.trim()),
      $t('house.cert-num-placeholder', '请输入身份证号'),
    ],
    [
      !required.certNo || !offer.certNo || isCertificateNumber(person.certNo.trim(), person.certType),
      $t('correct_id', '请输入正确的身份证号'),
    ],
    [!offer.gender || person.gender, $t('gender_placeholder', '请选择性别')],
    [id, $t('vis.community-placeholder', '请选择项目')],
    [!offer.isOfficePark || appointment.visEmpType, $t('vis.please-select', '请选择访客人员类型')],
    [
      isFilled('visitedEmp', offer.person, appointment.visitedEmp.trim()),
      $t('vis.name-placeholder', '请输入被访人姓名'),
    ],
    [
      offer.person !== 'byPhone' || appointment.visitedPhone,
      $t('vis.phone-placeholder', '请输入被访人手机号'),
    ],
    [
      isFilled('roomId', offer.room, appointment.roomId),
      industryType === 5 ? $t('vis.please-select', '请选择部门') : $t('vis.select-room', '请选择区域'),
    ],
    [
      isFilled('visitReason', offer.reason, appointment.visitReason.trim()),
      $t('vis.please-input', '请输入办理事项'),
    ],
    [
      !offer.times || offer.duration !== untilChosen || appointment.start <= appointment.end,
      $t('end_time_toast', '结束时间不能小于开始时间'),
    ],
  ]
}

/** Sends the request of either form. */
export async function sendAppointment(
  { person, photos: [photo], start, end, ...rest }: Appointment,
  communityId: string,
  codes: object = {},
) {
  // Photos from the album are already compressed, and each further pass would halve the width of the face.
  const isSmall = !photo || $getImageSizeByBase64(photo.imageBase64) <= 40 * 1024
  const face = isSmall ? photo?.imagePath : await $compressImage(photo.imagePath)
  if (photo && !face) return
  // Links the request to the visitor's chat account, where they find it again. Not required for sending it.
  const jsCode = await chatSignInCode().catch(() => '')
  return request(
    '/visEmpVisitor/h5/add',
    {
      ...codes,
      ...rest,
      ...fromVisitors,
      jsCode,
      communityId,
      name: person.name.trim(),
      phone: person.phone,
      gender: person.gender || -1,
      certType: person.certType,
      certNo: person.certNo.trim(),
      faceFileBase64: face?.replace(/^.*base64,/, '') ?? '',
      accStartdatetime: `${start}:00`,
      accEnddatetime: `${end}:00`,
    },
    { method: 'POST' },
  )
}

const draftKeys = ['visName', 'visPhone', 'visGender', 'visCertNo', 'certTypeIndex'] as const
// The part of the draft that doesn't go into the address of the reopened form.
let storedDraft: Partial<Appointment> | undefined

/**
 * Stores the visitor's input while they choose a community: the form is then reopened from scratch. Times that they
 * haven't chosen begin anew.
 */
export function saveDraft({ person, start, end, ...rest }: Appointment, hasChosenTimes: boolean) {
  const { name, phone, gender, certNo, certType } = person
  const values = [name, phone, gender, certNo, certType]
  draftKeys.forEach((key, at) => store(key, values[at]))
  storedDraft = { ...rest, ...noDestination, ...(hasChosenTimes ? { start, end } : {}) }
}

/** The part of the draft that goes into the address of the reopened form. */
export const draftQuery = () =>
  Object.fromEntries(draftKeys.map((key) => [key, readStored<string>(key) ?? '']))

/** Deletes the draft, and returns the part that isn't in the address of the reopened form. */
export function takeDraft() {
  removeStored(...draftKeys)
  const draft = storedDraft
  storedDraft = undefined
  return draft
}

/** Reads the other part of the draft from the address of the reopened form. */
export const readDraftPerson = (query: Partial<Record<(typeof draftKeys)[number], string>>) => ({
  name: query.visName ?? '',
  phone: query.visPhone ?? '',
  gender: query.visGender ?? '',
  certNo: query.visCertNo ?? '',
  certType: query.certTypeIndex || '0',
})
