// Residents' invitations and visitors' requests, with the passes for both.
import { randomInt, randomUUID } from 'node:crypto'
import { findCommunity, findRoom, membershipIn, roomRow } from './households.ts'
import { openIdOf, type Person } from './people.ts'
import { createStore, type state } from './state.ts'
import { timeText } from './time.ts'

type Door = (typeof state.doors)[number]

export interface Visit {
  id: string
  communityId: string
  /** The resident who has invited the visitor. Empty for a request. */
  userId: string
  /** The id in the chat app of the visitor who has sent a request. Empty for an invitation. */
  openId: string
  name: string
  phone: string
  gender: number
  certNo: string
  carNumber: string
  faceImage: string
  visitReason: string
  visitedEmp: string
  visitedPlace: string
  /** Ids, separated by commas. */
  roomId: string
  doorId: string
  accStartdatetime: string
  accEnddatetime: string
  /** 0 if unlimited. */
  accUsableCount: number
  usedCount: number
  /** 0 waiting, 1 approved, 2 rejected. */
  reviewStatus: number
  reviewResult: string
  reviewTime: string
  /** The id of the pass, which the app changes separately. */
  passId: string
  tempPwd: string
  tempCode: string
  shareUrl: string
}

const hours = (count: number) => timeText(new Date(Date.now() + count * 3_600_000))

const unknown: Visit = {
  id: '',
  communityId: '201',
  userId: '',
  openId: '',
  name: '',
  phone: '',
  gender: -1,
  certNo: '',
  carNumber: '',
  faceImage: '',
  visitReason: '',
  visitedEmp: '',
  visitedPlace: '',
  roomId: '',
  doorId: '',
  accStartdatetime: '',
  accEnddatetime: '',
  accUsableCount: 0,
  usedCount: 0,
  reviewStatus: 0,
  reviewResult: '',
  reviewTime: '',
  passId: '',
  tempPwd: '',
  tempCode: '',
  shareUrl: '',
}

const pass = (id: string) => ({
  passId: `9${id}`,
  tempPwd: String(randomInt(100_000, 1_000_000)),
  tempCode: `VISIT:${id}`,
  shareUrl: `https://door.example/pass?id=${id}`,
})

export const roomsText = (roomIds: string) =>
  roomIds
    .split(',')
    .flatMap((id) => findRoom(id) ?? [])
    .map((room) => `${roomRow(room).buildingName}/${room.name}`)
    .join()

const samples = (): Visit[] => {
  const times = { accStartdatetime: hours(1), accEnddatetime: hours(3) }
  const home = { roomId: '501', visitedPlace: '1栋/1801', visitedEmp: '陈晓雨' }
  return [
    {
      ...unknown,
      ...home,
      ...times,
      id: '5901',
      openId: openIdOf(),
      name: '周敏',
      phone: '13700000011',
      gender: 1,
      certNo: '440300199303030025',
      visitReason: '送还雨伞',
      faceImage: '/app/sample/avatar-2.png',
    },
    {
      ...unknown,
      ...home,
      ...times,
      id: '5902',
      openId: openIdOf(),
      name: '钱进',
      phone: '13700000012',
      gender: 0,
      carNumber: '粤B12345',
      visitReason: '维修空调',
      accUsableCount: 2,
    },
    {
      ...unknown,
      ...home,
      ...times,
      id: '5903',
      userId: '1001',
      name: '孙悦',
      phone: '13700000013',
      carNumber: '粤B54321',
      visitReason: '聚餐',
    },
    {
      ...unknown,
      ...home,
      ...times,
      id: '5904',
      userId: '1001',
      name: '郑好',
      phone: '13700000001',
      accStartdatetime: hours(-1),
      visitReason: '看望父母',
      reviewStatus: 1,
      reviewTime: hours(-2),
      ...pass('5904'),
    },
    {
      ...unknown,
      ...home,
      id: '5905',
      userId: '1001',
      name: '冯涛',
      phone: '13700000015',
      carNumber: '粤B00001',
      accStartdatetime: hours(-30),
      accEnddatetime: hours(-28),
      reviewStatus: 2,
      reviewResult: '车位已满，请停放在路边车位',
      reviewTime: hours(-31),
    },
  ]
}

export const visitStore = createStore(() => ({ visits: samples() }))

export const isStaff = (person: Person | undefined, communityId: string) =>
  person?.staffOf.includes(communityId) ?? false

/** Staff review all visits to their community, residents only requests to visit them. */
export const mayReview = (person: Person, visit: Visit) =>
  isStaff(person, visit.communityId) ||
  (!visit.userId && visit.roomId.split(',').every((roomId) => membershipIn(person, roomId)))

export function addVisit(fields: Partial<Visit> & { communityId: string }, awaitsReview: boolean) {
  const visit = { ...unknown, id: randomUUID(), ...fields }
  visitStore.visits.unshift(visit)
  if (!awaitsReview) reviewVisit(visit, 1)
  return visit
}

export function reviewVisit(visit: Visit, reviewStatus: number, reviewResult = '') {
  Object.assign(visit, { reviewStatus, reviewResult, reviewTime: timeText(new Date()) })
  if (reviewStatus === 1) Object.assign(visit, pass(visit.id))
}

const leadsTo = ({ communityId, roomId, doorId }: Visit, door: Door) =>
  doorId
    ? doorId.split(',').includes(door.doorId)
    : door.communityId === communityId && (!door.roomId || roomId.split(',').includes(door.roomId))

/** Uses up one entry of a visitor's invitation. Returns the reason if the door stays shut. */
export function passDoor(phone: string, door: Door) {
  const invited = visitStore.visits.filter(
    (visit) => visit.phone === phone && visit.reviewStatus === 1 && leadsTo(visit, door),
  )
  if (!invited.length) return '该手机号没有访客授权，请联系业主'
  const now = timeText(new Date())
  const valid = invited.filter(
    ({ accStartdatetime, accEnddatetime }) => accStartdatetime <= now && now <= accEnddatetime,
  )
  if (!valid.length) return '访客授权不在有效期内'
  const visit = valid.find(({ accUsableCount, usedCount }) => !accUsableCount || usedCount < accUsableCount)
  if (!visit) return '访客授权的次数已用完'
  visit.usedCount++
}

export const visitRow = (visit: Visit) => ({
  ...visit,
  passId: undefined,
  usedCount: undefined,
  communityName: findCommunity(visit.communityId)?.name,
})

/** The settings for visits that the home page loads. */
export const visitSettings = (person: Person, communityId = '') => ({
  visFieldCtrlDto: { roomId: '1', certNo: '0', carNo: '0', visitedEmp: '1' },
  visFieldHideCtrlDto: { certNo: communityId === '202' ? '1' : '0', gender: '0' },
  visReviewUserTypeDto: {
    accEmpisReview: isStaff(person, communityId),
    parkEmpisReview: isStaff(person, communityId),
  },
})

export const visitConfig = {
  visRegisterMode: 0,
  tempPwdUsageTimeList: [{ key: String(24 * 3600), value: '24小时' }],
  tempPwdUsageCountList: ['1', '2', '4', '8', '16', '32', '0'],
}

const flags = {
  name: '1',
  certNo: '1',
  roomId: '1',
  visitedEmp: '1',
  carNo: '0',
  visitReason: '0',
  faceFileBase64: '0',
}

/** The settings of the form with which visitors request a visit. */
export const requestSettings = (communityId: string) => ({
  id: `39${communityId}`,
  visAuthMode: 0,
  visRegisterMode: 0,
  visDefaultDuration: -2,
  isVerifyEmpPhone: 0,
  visFieldCtrlDto: flags,
  visFieldHideCtrlDto: {},
  ...{
    // Flats to let: the visitor names the tenant by phone number.
    '203': { isVerifyEmpPhone: 1, visDefaultDuration: -1 },
    // Office park: the visitor chooses the office and needn't name a person.
    '202': {
      visAuthMode: 1,
      visDefaultDuration: 4,
      visFieldCtrlDto: { ...flags, certNo: '0', visitedEmp: '0' },
      visFieldHideCtrlDto: { certNo: '1' },
    },
    '204': { visRegisterMode: 1, visDefaultDuration: 0 },
  }[communityId],
})
