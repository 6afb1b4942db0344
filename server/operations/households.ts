import {
  addApplication,
  applicationRow,
  communityOf,
  findPerson,
  findRoom,
  memberRows,
  membershipIn,
  membershipsOf,
  hasStaffPermission,
  mayManage,
  ownRoomRow,
  ownsRoom,
  review,
  roomsOf,
} from '../households.ts'
import { owner, tenant, type Membership } from '../memberships.ts'
import type { Person } from '../people.ts'
import { ok, paged, refuse, type Ask, type Handler, type Handlers } from '../reply.ts'
import { newId, state } from '../state.ts'
import { keepPicture } from '../uploads.ts'

const notYours = () => refuse('您没有该房间的操作权限')
const isOn = (value?: string) => Number(value) || 0

/** Changes the membership that the request names, if the user may do so. */
const withMembership =
  (change: (membership: Membership, ask: Ask) => unknown, allowsOneself = false): Handler =>
  (ask) => {
    const { id, empId, roomId } = ask.params
    const membership = state.memberships.find((row) =>
      empId ? row.personId === empId && row.roomId === roomId : row.id === id,
    )
    if (!membership) return refuse('该成员已不在房间中')
    const isOneself = allowsOneself && membership.personId === ask.user.id
    if (!isOneself && !mayManage(ask.user, membership.roomId)) return notYours()
    return ok(change(membership, ask))
  }

const drop = (membership: Membership) =>
  void (state.memberships = state.memberships.filter((row) => row !== membership))

const ownRoomsIn =
  (fits: (user: Person, roomId: string) => boolean = () => true): Handler =>
  ({ user, params: { BuildingId, communityId, keywordSearch = '', ...page } }) =>
    paged(
      roomsOf(user)
        .filter((room) => !BuildingId || room.buildingId === BuildingId)
        .filter((room) => !Number(communityId) || room.communityId === communityId)
        .filter((room) => room.name.includes(keywordSearch) && fits(user, room.id))
        .map((room) => ownRoomRow(user, room)),
      page,
    )

const pictureOf = (base64?: string) => (base64 ? keepPicture(base64) : '')

const ownApplication = ({ user, params }: Ask) =>
  state.applications.find(({ id, userId }) => id === (params.id ?? params.ids) && userId === user.id)

// Members of rooms, applications and faces. Cards and fingerprints are in `cardsAndFingerprints.ts`.
export const households: Handlers = {
  '/persEmpHousehold/app/getRoomsByBuildingId': ownRoomsIn(),
  '/persEmpHousehold/app/getOwnerRoomList': ownRoomsIn(ownsRoom),

  // Members
  '/persEmpHousehold/app/getRoomEmpList': ({ user, params }) =>
    membershipIn(user, params.roomId) || mayManage(user, params.roomId!)
      ? ok(memberRows(params.roomId!))
      : notYours(),
  '/persEmpHousehold/app/getByRoomEmpRelId'({ user, params }) {
    const membership = state.memberships.find(({ id }) => id === params.roomEmpRelId)
    if (!membership) return refuse('该成员已不在房间中')
    if (!mayManage(user, membership.roomId)) return notYours()
    return ok(memberRows(membership.roomId).find(({ id }) => id === membership.id))
  },
  '/persEmpHousehold/app/updateInfoByEmpId'({ user, params: { id, name, phone, gender } }) {
    const person = findPerson(id)
    if (!person || !membershipsOf(person).some(({ roomId }) => mayManage(user, roomId))) return notYours()
    if (!name) return refuse('姓名不能为空')
    if (phone && state.people.some((other) => other !== person && other.phone === phone))
      return refuse('该手机号已被其他住户使用')
    Object.assign(person, { realName: name, phone: phone ?? '', gender: isOn(gender) })
    return ok(undefined, '修改成功')
  },
  '/persEmpHousehold/app/getTenementList'({ user, params: { communityId, keywordSearch = '', ...page } }) {
    const rows = state.memberships
      .filter(({ roomId, identityType }) => identityType === tenant && ownsRoom(user, roomId))
      .flatMap((membership) => memberRows(membership.roomId).filter(({ id }) => id === membership.id))
      .filter((row) => (!communityId || row.communityId === communityId) && row.name.includes(keywordSearch))
    return paged(
      rows.map((row) => ({ ...row, images: row.faceImage ? row.faceImage.split(',') : [] })),
      page,
    )
  },
  '/sqRoomEmpRel/app/updateSipCallAnswer': withMembership(
    (membership, { params }) => void (membership.isSipCallAnswer = isOn(params.status)),
    true,
  ),
  '/sqRoomEmpRel/app/updateById': withMembership(
    (membership, { params: { chenkInTime, expireEndTime } }) =>
      void Object.assign(membership, { chenkInTime, expireEndTime }),
  ),
  '/sqRoomEmpRel/app/deleteById': withMembership(drop),
  '/sqRoomEmpRel/app/exitRoom'({ user, params }) {
    const membership = membershipIn(user, params.roomId)
    if (!membership) return refuse('您已不在该房间中')
    drop(membership)
    return ok()
  },
  '/sqRoom/app/getIntercomPrompt': () => ok('打开“接听呼叫”后，门口机的呼叫会在该成员的手机上响铃'),

  // Applications
  '/persIdentityAuth/app/houseAuth'({ user, params }) {
    const { roomId = '', realName, identityType, certType, certNo, rentStartTime, rentEndTime } = params
    if (!findRoom(roomId)) return refuse('房间不存在')
    if (!realName || !identityType) return refuse('申请信息不完整')
    if (communityOf(roomId).verifyType && !user.verifyStatus) return refuse('请先完成身份核验')
    if (membershipIn(user, roomId)) return refuse('您已是该房间的成员')
    if (
      state.applications.some((row) => row.userId === user.id && row.roomId === roomId && !row.reviewStatus)
    )
      return refuse('您已申请过该房间，请等待审核')
    addApplication(user, {
      roomId,
      realName,
      gender: isOn(params.gender),
      identityType: isOn(identityType),
      certType: isOn(certType),
      certNo: certNo ?? '',
      rentStartTime: rentStartTime ?? '',
      rentEndTime: rentEndTime ?? '',
      faceImage: pictureOf(params.faceFileBase64),
    })
    return ok(undefined, '提交成功')
  },
  '/persIdentityAuth/app/add'({ user, params }) {
    const { roomIds: roomId = '', name, phone = '', cardNo = '', certNo = '' } = params
    const own = membershipIn(user, roomId)
    if (!own) return notYours()
    if (!name) return refuse('姓名不能为空')
    if (phone && memberRows(roomId).some((row) => row.phone === phone)) return refuse('该住户已在房间中')
    const application = addApplication(user, {
      roomId,
      authType: 2,
      realName: name,
      phone,
      cardNo,
      certNo,
      certType: isOn(params.certType),
      gender: isOn(params.gender),
      identityType: isOn(params.identityType),
      rentStartTime: params.rentStartTime ?? '',
      rentEndTime: params.rentEndTime ?? '',
      faceImage: pictureOf(params.faceFileBase64),
    })
    // In rented flats, members whom the owner adds need no review.
    const { industryType } = communityOf(roomId)
    if (industryType === 3 && own.identityType === owner && !application.reviewStatus) review(application, 1)
    return ok(undefined, application.reviewStatus ? '添加成功' : '提交成功，请等待审核')
  },
  '/persIdentityAuth/app/updateAccTime'({ user, params: { roomId = '', rentEndTime = '' } }) {
    const own = membershipIn(user, roomId)
    if (!own) return notYours()
    const { identityType, chenkInTime: rentStartTime } = own
    addApplication(user, {
      roomId,
      identityType,
      rentStartTime,
      rentEndTime: `${rentEndTime}:00`,
      applyWay: 2,
    })
    return ok()
  },
  '/persIdentityAuth/app/isAutoAuth': ({ params }) =>
    ok(state.communities.find(({ id }) => id === params.communityId)?.isAutoAuth ?? 0),
  '/persIdentityAuth/app/list': ({ user }) =>
    ok({ list: state.applications.filter(({ userId }) => userId === user.id).map(applicationRow) }),
  '/persIdentityAuth/app/getById'(ask) {
    const application = ownApplication(ask)
    return application ? ok(applicationRow(application)) : refuse('申请不存在')
  },
  '/persIdentityAuth/app/revocationAuth'(ask) {
    const application = ownApplication(ask)
    if (application?.reviewStatus !== 0) return refuse('该申请已审核，无法撤销')
    application.reviewStatus = 3
    return ok()
  },
  '/persIdentityAuth/app/delByIds'(ask) {
    const application = ownApplication(ask)
    if (application?.reviewStatus !== 3) return refuse('只能删除已撤销的申请')
    state.applications = state.applications.filter((row) => row !== application)
    return ok()
  },
  '/persIdentityAuth/app/getTenementList': ({ user, params }) =>
    ok(
      state.applications
        .filter(({ roomId, userId }) => userId !== user.id && ownsRoom(user, roomId))
        .map(applicationRow)
        .filter(({ communityId, reviewStatus }) => communityId === params.communityId && reviewStatus !== 3),
    ),
  '/persIdentityAuth/app/reviewTenement'({ user, params }) {
    const application = state.applications.find(({ id }) => id === params.id)
    if (!application) return refuse('申请不存在')
    const { roomId } = application
    if (
      !ownsRoom(user, roomId) &&
      !hasStaffPermission(user, findRoom(roomId)!.communityId, 'pers:identityAuth')
    )
      return notYours()
    if (application.reviewStatus !== 0) return refuse('该申请已审核')
    // Someone who has asked to stay longer may have moved out since.
    const hasLeft = application.applyWay === 2 && !membershipIn({ id: application.userId }, roomId)
    if (hasLeft && params.reviewStatus === '1') return refuse('该成员已不在房间中')
    review(application, Number(params.reviewStatus), params.reviewResult)
    return ok(undefined, '审核成功')
  },

  // Faces
  '/persBioTemplate/app/getRegisteredFace'({ user, params: { communityId, empId = user.id } }) {
    if (!mayManagePerson(user, empId)) return notYours()
    return ok(state.faces.filter((face) => face.personId === empId && face.communityId === communityId))
  },
  '/persBioTemplate/app/uploadHouseholdFaceImage'({ user, params }) {
    const { communityId = '', empId: personId = '', base64Image } = params
    const community = state.communities.find(({ id }) => id === communityId)
    if (!community || !mayManagePerson(user, personId)) return notYours()
    if (!base64Image) return refuse('请选择照片')
    const count = state.faces.filter((face) => face.personId === personId && face.communityId === communityId)
    if (count.length >= community.appUploadFaceImageNumber) return refuse('人脸照片已达上限')
    if (community.isExamineFace) return ok({ isExamine: 1 }, '提交成功，请等待物业审核')
    state.faces.push({ id: newId(), personId, communityId, faceImage: keepPicture(base64Image) })
    return ok({ isExamine: 0 })
  },
  '/persBioTemplate/app/deleteFaceImage'({ user, params }) {
    const face = state.faces.find(({ id }) => id === params.id)
    if (!face || !mayManagePerson(user, face.personId)) return refuse('照片不存在')
    state.faces = state.faces.filter((row) => row !== face)
    return ok()
  },
}

/** Users manage themselves and the members of the rooms that they manage. */
function mayManagePerson(user: Person, personId: string) {
  return personId === user.id || membershipsOf({ id: personId }).some(({ roomId }) => mayManage(user, roomId))
}
