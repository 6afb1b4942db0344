// What a visitor fills in to ask for a visit. Each community decides what its form offers, and only that is demanded.
import { ref } from 'vue'
import { pattern } from '@/common/format'
import { isCertificateNumber } from '@/common/certificates'
import { $checkPhoneNumber } from '@/common/validation'
import { $compressImage, $getImageSizeByBase64, type ChosenPicture } from '@/common/images'
import { $t } from '@/locale'
import { decode } from '@/navigation'
import { chatSignInCode } from '@/platform/chatApp'
import { readStored, removeStored, store } from '@/platform/storage'
import { $platformObj, markUser } from '@/records'
import { ask, onSignInExpired } from '@/request'
import { readFlags, type Flags } from './visits'

const fromVisitors = { isForceLogin: false }
const quietly = { isShowLoading: false }

/** What the community has set for visitors. */
export interface VisitorSettings {
  id?: string | number
  /** 0: the visitor names a person and chooses one of their rooms. 1: the visitor chooses building and rooms. */
  visAuthMode?: number
  /** 0: photo and plate as the switches say. 1: one of the two. Else neither is needed. */
  visRegisterMode?: number
  /** In hours; -1 until the end of the day, -2 for as long as the visitor says, 0 without a choice. */
  visDefaultDuration?: number
  /** The person is looked up by phone number. */
  isVerifyEmpPhone?: number
  visFieldCtrlDto?: unknown
  visFieldHideCtrlDto?: unknown
}

export interface VisitedCommunity {
  id: string
  name: string
  industryType?: number
  /** 1: it takes photos of faces. */
  isOpenWxminiUploadPhoto?: number
  sqCommunityParam?: VisitorSettings
}

const defaults: VisitorSettings = {
  visAuthMode: 0,
  visFieldCtrlDto: { name: 1, certNo: 1, roomId: 1, visitedEmp: 1 },
}

export const fetchCommunity = (aesCommunityId: string) =>
  ask<VisitedCommunity>('/visEmpVisitor/h5/getCommunityByAesId', { aesCommunityId, ...fromVisitors }, quietly)

export const fetchBuilding = (aesBuildingId: string) =>
  ask<{ id: string; name: string; aesCommunityId: string }>(
    '/sqBuilding/h5/getBuildingByAesId',
    { aesBuildingId, ...fromVisitors },
    quietly,
  )

/** What a scanned code stands for: a community, or after "D--" a building. */
export function readScene(scene = '') {
  const [communityCode = '', buildingCode = ''] = scene.split('D--').map(decode)
  return buildingCode ? { buildingCode } : { communityCode }
}

export interface Appointment {
  person: { name: string; phone: string; gender: string; certType: string; certNo: string }
  photos: ChosenPicture[]
  carNumber: string
  /** In office parks: what kind of visitor, and of which company. */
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
  /** Several are joined by ",". */
  roomId: string
  roomName: string
  /** "YYYY-MM-DD HH:mm". */
  start: string
  end: string
}

const later = (hours: number, from = new Date()) =>
  pattern(new Date(from.getTime() + hours * 3_600_000), 'yyyy-MM-dd HH:mm')
const endOfDay = (day: string) => `${day.slice(0, 10)} 23:59`

/** From now on, for the rest of the day. */
export const restOfDay = () => ({ start: later(0), end: endOfDay(later(0)) })

export const emptyAppointment = (): Appointment => ({
  person: { name: '', phone: '', gender: '', certType: '0', certNo: '' },
  photos: [],
  carNumber: '',
  visEmpType: '0',
  remark: '',
  visitReason: '',
  visitedEmp: '',
  visitedPhone: '',
  empId: '',
  buildingId: '',
  buildingName: '',
  roomId: '',
  roomName: '',
  ...restOfDay(),
})

/** This one receives visitors from the moment they ask, until its offices close. */
export const keepsOfficeHours = ({ id }: Partial<VisitedCommunity>) => String(id) === '39000'

const officePark = 4
const staff = 2
const [untilMidnight, untilChosen] = [-1, -2]

export interface Offer {
  /** Of the fields with a switch: whether one must be filled in. */
  required: Flags
  photo: boolean
  name: boolean
  isOfficePark: boolean
  certNo: boolean
  gender: boolean
  plate: boolean
  /** One of the two, photo or plate, is enough. */
  photoOrPlate: boolean
  /** How the visitor says whom they visit. */
  person?: 'search' | 'byPhone' | 'plain'
  /** Building and rooms are chosen on pages of their own. */
  choosesRooms: boolean
  room: boolean
  reason: boolean
  times: boolean
  /** See `visDefaultDuration`. */
  duration: number
}

/** What the form shows of everything that it could ask. */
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

/** A row that doesn't show says nothing, whatever stood in it before. */
export const offeredOf = (appointment: Appointment, offer: Offer): Appointment => ({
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

/** When the visit ends, as the form shows it and as it is sent. */
export function endOf({ start, end }: Pick<Appointment, 'start' | 'end'>, duration: number) {
  if (duration === untilChosen) return end
  return duration === untilMidnight
    ? endOfDay(start)
    : later(duration || 2, new Date(start.replace(' ', 'T')))
}

/** How long the visit may last, counted from the request; empty where the visitor chooses. */
export const validityText = (duration: number) =>
  duration === untilChosen
    ? ''
    : `提交后${duration === untilMidnight ? '当天' : `${duration || 2}小时`}内有效`

export function appointmentChecks(
  appointment: Appointment,
  offer: Offer,
  { id, industryType }: Partial<VisitedCommunity>,
): [unknown, string][] {
  const { person, photos, carNumber } = appointment
  const { required } = offer
  const isMainland = $platformObj.isCN()
  const wants = (field: string, offered: unknown, value: unknown) => value || !offered || !required[field]
  return [
    [wants('faceFileBase64', offer.photo, photos.length), $t('vis.upload-toast', '请上传人脸照片')],
    [wants('carNo', offer.plate, carNumber), $t('vis.coupon-placeholder', '请输入车牌号码')],
    [!offer.photoOrPlate || photos.length || carNumber, '请上传人脸图片或者填写车牌号码'],
    [person.name.trim() || !offer.name, $t('name_placeholder', '请输入姓名')],
    [person.phone, $t('mobile.phone-placeholder', '请输入手机号码')],
    [!isMainland || $checkPhoneNumber(person.phone), $t('correct_phone', '请输入正确手机号')],
    [wants('certNo', offer.certNo, person.certNo.trim()), $t('house.cert-num-placeholder', '请输入身份证号')],
    [
      !required.certNo || !offer.certNo || isCertificateNumber(person.certNo.trim(), person.certType),
      $t('correct_id', '请输入正确的身份证号'),
    ],
    [!offer.gender || person.gender, $t('gender_placeholder', '请选择性别')],
    [id, '请选择项目'],
    [!offer.isOfficePark || appointment.visEmpType, '请选择访客人员类型'],
    [
      wants('visitedEmp', offer.person, appointment.visitedEmp.trim()),
      $t('vis.name-placeholder', '请输入被访人姓名'),
    ],
    [
      offer.person !== 'byPhone' || appointment.visitedPhone,
      $t('vis.phone-placeholder', '请输入被访人手机号'),
    ],
    [wants('roomId', offer.room, appointment.roomId), industryType === 5 ? '请选择部门' : '请选择区域'],
    [
      wants('visitReason', offer.reason, appointment.visitReason.trim()),
      $t('vis.please-input', '请输入办理事项'),
    ],
    [
      !offer.times || offer.duration !== untilChosen || appointment.start <= appointment.end,
      $t('end_time_toast', '结束时间不能小于开始时间'),
    ],
  ]
}

/**
 * The form's button: looks up first what could not be found until now, and then submits, unless `lookUp` gives
 * false. Once, however often the visitor taps.
 */
export function useConfirm(lookUp: () => Promise<boolean | void>, submit: () => Promise<void>) {
  const looksUp = ref(false)
  async function confirm() {
    if (looksUp.value) return
    looksUp.value = true
    const isReady = (await lookUp()) !== false
    looksUp.value = false
    if (isReady) await submit()
  }
  return { looksUp, confirm }
}

/** The one place where a request is sent, whichever form it comes from. */
export async function sendAppointment(
  { person, photos: [photo], start, end, ...rest }: Appointment,
  communityId: string,
  codes: object = {},
) {
  // One from the album is small already; each further pass would halve the face.
  const isSmall = !photo || $getImageSizeByBase64(photo.imageBase64) <= 40 * 1024
  const face = isSmall ? photo?.imagePath : await $compressImage(photo.imagePath)
  if (photo && !face) return
  // By it the visitor finds the request again. Without the chat app it is sent all the same.
  const jsCode = await chatSignInCode().catch(() => '')
  return ask(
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

const parkedKeys = ['visName', 'visPhone', 'visGender', 'visCertNo', 'certTypeIndex'] as const
/** What the way through the pickers doesn't carry. */
let kept: Partial<Appointment> | undefined
let isTheirs = markUser()

/** The form starts anew once the visitor has chosen a community: this keeps what stands in it. */
export function parkAppointment({ person, ...rest }: Appointment) {
  const { name, phone, gender, certNo, certType } = person
  const values = [name, phone, gender, certNo, certType]
  parkedKeys.forEach((key, at) => store(key, values[at]))
  const { photos, carNumber, visEmpType, remark, visitReason, start, end } = rest
  isTheirs = markUser()
  kept = { photos, carNumber, visEmpType, remark, visitReason, start, end }
}

/** For the page that the form starts anew with. */
export const parkedValues = () =>
  Object.fromEntries(parkedKeys.map((key) => [key, readStored<string>(key) ?? '']))

/** Forgets it, and gives what the pickers don't carry. */
export function takeParked() {
  removeStored(...parkedKeys)
  const taken = isTheirs() ? kept : undefined
  kept = undefined
  return taken
}

onSignInExpired(() => void takeParked())

/** What the visitor had entered, out of the values that the page was opened with. */
export const readParked = (query: Partial<Record<(typeof parkedKeys)[number], string>>) => ({
  name: query.visName ?? '',
  phone: query.visPhone ?? '',
  gender: query.visGender ?? '',
  certNo: query.visCertNo ?? '',
  certType: query.certTypeIndex || '0',
})
