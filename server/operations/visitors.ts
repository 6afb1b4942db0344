import { decrypt, encrypt } from '../encryption.ts'
import {
  communityIdsOf,
  findCommunity,
  findPerson,
  findRoom,
  membershipIn,
  roomRow,
  roomsOf,
} from '../households.ts'
import { openIdOf, type Person } from '../people.ts'
import { ok, paged, refuse, type Ask, type Handler, type Handlers } from '../reply.ts'
import { state } from '../state.ts'
import { keepPicture } from '../uploads.ts'
import {
  addVisit,
  isStaff,
  visitStore,
  mayReview,
  requestSettings,
  reviewVisit,
  roomsText,
  visitRow,
  type Visit,
} from '../visits.ts'

const pictureOf = (base64?: string) => (base64 ? keepPicture(base64) : '')

/** Reads the fields that requests and invitations share. Returns a text if the server refuses them. */
function readVisit(params: Record<string, string>): Partial<Visit> | string {
  const { accStartdatetime = '', accEnddatetime = '' } = params
  if (!accStartdatetime || accEnddatetime < accStartdatetime) return '到访时间不正确'
  const { name = '', phone = '', certNo = '', carNumber = '', visitReason = '', visitedEmp = '' } = params
  return {
    name,
    phone,
    certNo,
    carNumber,
    visitReason,
    visitedEmp,
    accStartdatetime,
    accEnddatetime,
    gender: Number(params.gender ?? -1),
    faceImage: pictureOf(params.faceFileBase64),
  }
}

const ownOrReviewed = (user: Person, visit: Visit) => visit.userId === user.id || mayReview(user, visit)
const findVisit = (id?: string) => visitStore.visits.find((visit) => visit.id === id)
/** Finds a visit by its pass, if the user may see and change it. */
const findPassOf = (user: Person, id = '') =>
  visitStore.visits.find((visit) => id && visit.passId === id && ownOrReviewed(user, visit))

const list: Handler = ({ user, params }) => {
  const { communityId, reviewStatus = '', keywordSearch = '', terminalApplyType } = params
  const shows = { 1: (visit: Visit) => visit.userId === user.id, 6: (visit: Visit) => mayReview(user, visit) }
  const fits = shows[terminalApplyType as unknown as 1] ?? ((visit: Visit) => ownOrReviewed(user, visit))
  const rows = visitStore.visits.filter(
    (visit) =>
      visit.communityId === communityId &&
      (reviewStatus === '' || visit.reviewStatus === Number(reviewStatus)) &&
      [visit.name, visit.phone, visit.visitedPlace, visit.carNumber].join(' ').includes(keywordSearch) &&
      fits(visit),
  )
  return paged(rows.map(visitRow), params)
}

const named = (communityId: string | undefined, fits: (person: Person) => boolean) =>
  state.people.filter((person) => communityIdsOf(person).includes(communityId ?? '') && fits(person))

function request({ user, params }: Ask) {
  const { communityId = '', roomId = '', jsCode } = params
  if (!findCommunity(communityId)) return refuse('请选择项目')
  const visit = readVisit(params)
  if (typeof visit === 'string') return refuse(visit)
  if (roomId.split(',').some((id) => id && findRoom(id)?.communityId !== communityId))
    return refuse('房间不存在')
  const place = { communityId, roomId, visitedPlace: roomsText(roomId) || findCommunity(communityId)!.name }
  const { id } = addVisit({ ...visit, ...place, openId: jsCode ? openIdOf(user) : '' }, true)
  return ok({ id }, '提交成功')
}

// Visitors: invitations, requests and passes.
export const visitors: Handlers = {
  '/visEmpVisitor/app/register'({ user, params }) {
    const { communityId = '', roomId = '', devSns = '' } = params
    const doors = state.doors.filter(({ devSn }) => devSns.split(',').includes(devSn))
    if (!communityIdsOf(user).includes(communityId)) return refuse('您不是该小区的住户')
    if (roomId && !membershipIn(user, roomId)) return refuse('您没有该房间的操作权限')
    const visit = readVisit(params)
    if (typeof visit === 'string') return refuse(visit)
    const place = {
      communityId,
      roomId,
      doorId: doors.map(({ doorId }) => doorId).join(),
      visitedPlace:
        roomsText(roomId) || doors.map(({ doorName }) => doorName).join() || findCommunity(communityId)!.name,
    }
    const accUsableCount = Number(params.accUsableCount) || 0
    // Visitors who come by car need the approval of staff.
    const awaitsReview = Boolean(visit.carNumber) && !isStaff(user, communityId)
    const from = { userId: user.id, visitedEmp: user.realName }
    return ok(visitRow(addVisit({ ...visit, ...place, ...from, accUsableCount }, awaitsReview)))
  },
  '/visEmpVisitor/app/list': list,
  '/visRecord/app/list': list,
  '/visEmpVisitor/app/getById'({ user, params }) {
    const visit = findVisit(params.id)
    return visit && ownOrReviewed(user, visit) ? ok(visitRow(visit)) : refuse('访客申请不存在')
  },
  '/visEmpVisitor/app/reviewById'({ user, params: { id, reviewStatus, reviewResult } }) {
    const visit = findVisit(id)
    if (!visit || !mayReview(user, visit)) return refuse('您没有审核权限')
    if (visit.reviewStatus !== 0) return refuse('该申请已审核')
    if (reviewStatus !== '1' && !reviewResult?.trim()) return refuse('请输入驳回原因')
    reviewVisit(visit, Number(reviewStatus), reviewResult)
    return ok(undefined, reviewStatus === '1' ? '审核通过' : '已驳回')
  },
  '/visEmpVisitor/app/getNotReviewedData'({ user }) {
    const waiting = visitStore.visits.filter((visit) => visit.reviewStatus === 0 && mayReview(user, visit))
    const next = waiting[0]?.id
    return ok(next ? { id: next, count: waiting.length, nextId: next } : {})
  },
  '/sqCommunity/app/getByCommunityId': ({ params }) => ok(findCommunity(params.communityId)),
  '/accVisitorAppointment/app/updateById'({ user, params: { id, startDate = '', endDate = '' } }) {
    const visit = findPassOf(user, id)
    if (!visit) return refuse('访客密码不存在')
    if (endDate < startDate) return refuse('结束时间不能小于开始时间')
    Object.assign(visit, { accStartdatetime: startDate, accEnddatetime: endDate })
    return ok()
  },
  '/visEmpVisitor/h5/get'({ params }) {
    const visit = findVisit(decrypt(params.aesid))
    return visit?.reviewStatus === 1 ? ok(visitRow(visit)) : refuse('访客密码不存在')
  },

  // For visitors, who have no account.
  '/visEmpVisitor/h5/getCommunityByAesId': {
    open({ params }) {
      const community = findCommunity(decrypt(params.aesCommunityId))
      if (!community) return refuse('二维码无效')
      const { id, name, industryType } = community
      return ok({ id, name, industryType, isOpenWxminiUploadPhoto: 1, sqCommunityParam: requestSettings(id) })
    },
  },
  '/sqBuilding/h5/getBuildingByAesId': {
    open({ params }) {
      const building = state.buildings.find(({ id }) => id === decrypt(params.aesBuildingId))
      return building
        ? ok({ id: building.id, name: building.name, aesCommunityId: encrypt(building.communityId) })
        : refuse('二维码无效')
    },
  },
  '/visEmpVisitor/h5/getEmpListByEmpName': {
    open: ({ params: { communityId, empName } }) =>
      ok(named(communityId, ({ realName }) => realName === empName).map(({ id, phone }) => ({ id, phone }))),
  },
  '/visEmpVisitor/h5/getVisitedEmpByEmpPhone': {
    open({ params: { communityId = '', phone } }) {
      const [person] = named(communityId, (one) => one.phone === phone)
      if (!person) return ok('')
      const livesThere = roomsOf(person).some((room) => room.communityId === communityId)
      return ok({ id: person.id, name: person.realName, empType: livesThere ? 1 : 2 })
    },
  },
  '/visEmpVisitor/h5/getRoomListByEmpId': {
    open({ params: { empId, communityId } }) {
      const person = findPerson(empId)
      const rooms = person ? roomsOf(person) : []
      return ok(
        rooms
          .filter((room) => !communityId || room.communityId === communityId)
          .map(roomRow)
          .map(({ id, name, buildingName }) => ({ id, name, buildingName })),
      )
    },
  },
  '/visEmpVisitor/h5/add': { open: request },
  '/visEmpVisitor/h5/list': {
    open: ({ params }) =>
      paged(
        visitStore.visits.filter(({ openId }) => openId && openId === params.openId).map(visitRow),
        params,
      ),
  },
  '/visEmpVisitor/h5/getById': {
    open({ params }) {
      const visit = findVisit(params.id)
      return visit?.openId ? ok(visitRow(visit)) : refuse('预约不存在')
    },
  },
}
