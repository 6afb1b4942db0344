import {
  applicationRow,
  facesOf,
  findCommunity,
  findPerson,
  findRoom,
  hasStaffPermission,
  membershipIn,
  membershipsOf,
  roomRow,
  roomsOf,
} from '../households.ts'
import { newMembership } from '../memberships.ts'
import { newPerson, type Person } from '../people.ts'
import { ok, paged, refuse, type Ask, type Handler, type Handlers } from '../reply.ts'
import { createStore, newId, state } from '../state.ts'
import { keepPicture } from '../uploads.ts'
import { waitingServices } from './propertyServices.ts'

const store = createStore(() => ({
  /** People whom staff have registered. They may not have a room yet. */
  entries: [] as { personId: string; communityId: string; cardNos: string[]; from: string; until: string }[],
  /** Faces of staff, which the doors of a community recognise. */
  faces: [] as { id: string; personId: string; communityId: string; faceImage: string }[],
}))

const notYours = () => refuse('您没有该小区的操作权限')

/** Only for staff who hold one of these permissions in the community. */
const staffOnly =
  (permissions: string[], answer: Handler): Handler =>
  (ask) =>
    permissions.some((permission) => hasStaffPermission(ask.user, ask.params.communityId, permission))
      ? answer(ask)
      : notYours()
const residentStaff = ['pers:empHousehold']

// Residents

const entryOf = ({ id }: Person, community?: string) =>
  store.entries.find(({ personId, communityId }) => personId === id && communityId === community)
const placesOf = (person: Person, community?: string) =>
  membershipsOf(person).filter(({ roomId }) => findRoom(roomId)?.communityId === community)
const livesIn = (person: Person, community?: string) =>
  Boolean(entryOf(person, community) ?? placesOf(person, community).length)
const cardsOf = (person: Person, community?: string) => [
  ...new Set([
    ...(entryOf(person, community)?.cardNos ?? []),
    ...placesOf(person, community).flatMap(({ cardNos }) => cardNos),
  ]),
]

const nameOf = (person: Person) => person.realName || person.nickname || person.phone
const genderName = ({ gender }: Person) => ['男', '女'][gender] ?? '未设置'
const certTypes = ['身份证', '居住证', '香港身份证', '澳门身份证', '外国人居留证']

function residentRow(person: Person, community: string) {
  const rooms = placesOf(person, community).map(({ roomId, identityType }) => {
    const { buildingName, name } = roomRow(findRoom(roomId)!)
    return `${buildingName}/${name}||${identityType}`
  })
  return {
    id: person.id,
    name: nameOf(person),
    gender: person.gender,
    genderName: genderName(person),
    phone: person.phone || undefined,
    roomName: rooms.join() || undefined,
    cardNo: cardsOf(person, community).join() || undefined,
    faceImage: facesOf(person, community)[0]?.faceImage.slice(1),
  }
}

function residentRecord(person: Person, community: string) {
  const entry = entryOf(person, community)
  const [place] = placesOf(person, community)
  return {
    name: nameOf(person),
    phone: person.phone || null,
    gender: person.gender,
    genderName: genderName(person),
    certType: person.certType ?? null,
    certTypeName: certTypes[person.certType ?? -1] ?? null,
    certNo: person.idCard ?? null,
    roomList: placesOf(person, community).map(({ roomId, identityType }) => {
      const { id, name, buildingName, buildingId } = roomRow(findRoom(roomId)!)
      return { id, name, buildingName, buildingId, identityType }
    }),
    persCardList: cardsOf(person, community).map((cardNo) => ({ cardNo })),
    faceImageList: facesOf(person, community).map(({ id, faceImage }) => ({ id, faceImage })),
    voipAccount: `8${person.id}`,
    accStartdatetime: entry?.from || place?.chenkInTime || null,
    accEnddatetime: entry?.until || place?.expireEndTime || null,
  }
}

interface Place {
  roomId: string
  identityType: number
}
function readPlaces(params: Record<string, string>) {
  const places: Place[] = []
  for (;;) {
    const row = `sqRoomEmpRelList[${places.length}]`
    const roomId = params[`${row}.roomId`]
    if (!roomId) return places
    places.push({ roomId, identityType: Number(params[`${row}.identityType`]) })
  }
}

/** The reason why the server refuses a household, if it does. */
function faultOf(params: Record<string, string>, places: Place[], person?: Person) {
  const { communityId, name, gender, phone, faceFiles = '', removeFaceImageIds = '' } = params
  if (!name) return '姓名不能为空'
  if (!['0', '1'].includes(gender ?? '')) return '性别不能为空'
  if (places.some(({ roomId }) => findRoom(roomId)?.communityId !== communityId)) return '房间不存在'
  if (places.some(({ identityType }) => ![1, 2, 3].includes(identityType))) return '身份类型不正确'
  if (new Set(places.map(({ roomId }) => roomId)).size < places.length) return '同一房间不能重复添加'
  const other = state.people.find((one) => phone && one.phone === phone && one !== person)
  if (other && (person || livesIn(other, communityId))) return '该手机号已被其他住户使用'
  const faces = person ? facesOf(person, communityId!).length : 0
  const added = faceFiles.split(',').filter(Boolean).length
  const removed = removeFaceImageIds.split(',').filter(Boolean).length
  if (faces + added - removed > findCommunity(communityId)!.appUploadFaceImageNumber)
    return '人脸照片已达上限'
  return
}

/** Updates a person's details. A phone number or certificate that wasn't sent stays unchanged. */
function describe(person: Person, { name, gender, phone, certType, certNo }: Record<string, string>) {
  person.realName = name!
  person.gender = Number(gender)
  if (phone !== undefined) person.phone = phone
  if (certType) person.certType = Number(certType)
  if (certNo !== undefined) person.idCard = certNo
}

function someone(phone?: string) {
  const existing = state.people.find((one) => phone && one.phone === phone)
  if (existing) return existing
  const person = newPerson({ id: newId(), phone: phone ?? '', realName: '', gender: -1 })
  state.people.push(person)
  return person
}

function addFaces(person: Person, communityId: string, files = '') {
  for (const file of files.split(',').filter(Boolean))
    state.faces.push({ id: newId(), personId: person.id, communityId, faceImage: keepPicture(file) })
}

/** Saves the staff's form: replaces the person's rooms and cards in this community, and adds or removes faces. */
function settle(person: Person, params: Record<string, string>, places: Place[]) {
  const { communityId = '', cardNos = '', accStartdatetime: from = '', accEnddatetime: until = '' } = params
  describe(person, params)
  const cards = cardNos.split(',').filter(Boolean)
  const before = placesOf(person, communityId)
  const stay = { chenkInTime: from, expireEndTime: until, cardNos: cards }
  const after = places.map(({ roomId, identityType }) => {
    const existing = before.find((row) => row.roomId === roomId)
    return { ...(existing ?? newMembership(newId(), person.id, roomId, identityType)), identityType, ...stay }
  })
  state.memberships = [...state.memberships.filter((row) => !before.includes(row)), ...after]
  store.entries = store.entries.filter((entry) => entry !== entryOf(person, communityId))
  store.entries.push({ personId: person.id, communityId, cardNos: cards, from, until })
  const removed = (params.removeFaceImageIds ?? '').split(',')
  state.faces = state.faces.filter(({ id, personId }) => personId !== person.id || !removed.includes(id))
  addFaces(person, communityId, params.faceFiles)
}

/** Adds a person to one room. They keep their other rooms. */
function moveIn({ params }: Ask) {
  const { communityId = '', roomId = '', phone, cardNo } = params
  const place = { roomId, identityType: Number(params.identityType) }
  const existing = state.people.find((one) => phone && one.phone === phone)
  if (existing && membershipIn(existing, roomId)) return refuse('该住户已在房间中')
  const fault = faultOf({ ...params, phone: '' }, [place])
  if (fault) return refuse(fault)
  const person = someone(phone)
  describe(person, params)
  state.memberships.push(
    newMembership(newId(), person.id, roomId, place.identityType, {
      chenkInTime: params.accStartdatetime ?? '',
      expireEndTime: params.accEnddatetime ?? '',
      cardNos: cardNo?.split(',').filter(Boolean) ?? [],
    }),
  )
  addFaces(person, communityId, params.faceFileBase64)
  return ok(undefined, '添加成功')
}

const residentsOf = (community: string) => state.people.filter((person) => livesIn(person, community))

const withResident = (id: string | undefined, { communityId }: Record<string, string>) => {
  const person = findPerson(id)
  return person && livesIn(person, communityId) ? person : undefined
}

// Faces of the staff

const staffFaces = ({ id }: Person, community?: string) =>
  store.faces.filter(({ personId, communityId }) => personId === id && communityId === community)

// The work of property staff with residents, rooms and faces.
export const propertyStaff: Handlers = {
  '/sqCommunity/app/waitHandleData': ({ user, params: { communityId } }) =>
    user.staffOf.includes(communityId ?? '')
      ? ok({
          ...waitingServices(communityId),
          authCount: state.applications.filter(
            ({ roomId, reviewStatus }) => findRoom(roomId)?.communityId === communityId && reviewStatus === 0,
          ).length,
        })
      : notYours(),

  '/persIdentityAuth/app/listByWyEmp': staffOnly(['pers:identityAuth'], ({ params }) => {
    const { communityId, reviewStatus, keywordSearch = '', createDate = '' } = params
    const rows = state.applications
      .map(applicationRow)
      .filter((row) => row.communityId === communityId && row.createTime.startsWith(createDate))
      .filter((row) => (reviewStatus === '0' ? row.reviewStatus === 0 : [1, 2].includes(row.reviewStatus)))
      .filter((row) => [row.realName, row.phone, row.roomName].some((text) => text.includes(keywordSearch)))
    return paged(rows, params)
  }),

  '/persEmpHousehold/app/list': staffOnly(residentStaff, ({ params }) => {
    const { communityId = '', keywordSearch = '' } = params
    const rows = residentsOf(communityId)
      .map((person) => residentRow(person, communityId))
      .filter((row) =>
        [row.name, row.phone, row.roomName, row.cardNo].some((text) => text?.includes(keywordSearch)),
      )
    return paged(rows, params)
  }),
  '/persEmpHousehold/app/getById': staffOnly(residentStaff, ({ params }) => {
    const person = withResident(params.id, params)
    return person ? ok(residentRecord(person, params.communityId!)) : refuse('住户不存在')
  }),
  '/persEmpHousehold/app/add': staffOnly([...residentStaff, 'sq:room'], (ask) => {
    if (ask.params.roomId) return moveIn(ask)
    const places = readPlaces(ask.params)
    const fault = faultOf(ask.params, places)
    if (fault) return refuse(fault)
    settle(someone(ask.params.phone), ask.params, places)
    return ok()
  }),
  '/persEmpHousehold/app/updateById': staffOnly(residentStaff, (ask) => {
    const person = withResident(ask.params.id, ask.params)
    if (!person) return refuse('住户不存在')
    const places = readPlaces(ask.params)
    const fault = faultOf(ask.params, places, person)
    if (fault) return refuse(fault)
    settle(person, ask.params, places)
    return ok()
  }),
  '/persEmpHousehold/app/update': staffOnly([...residentStaff, 'sq:room'], ({ params }) => {
    const person = withResident(params.id, params)
    const place = person && membershipIn(person, params.roomId)
    if (!place) return refuse('该成员已不在房间中')
    describe(person, params)
    place.identityType = Number(params.identityType)
    place.expireEndTime = params.accEnddatetime ?? ''
    place.cardNos = params.cardNo?.split(',').filter(Boolean) ?? []
    // If the faces haven't changed, the app sends back their addresses.
    const faces = facesOf(person, params.communityId!).map(({ faceImage }) => faceImage)
    if (params.faceFileBase64 !== faces.join()) addFaces(person, params.communityId!, params.faceFileBase64)
    return ok(undefined, '修改成功')
  }),
  '/persEmpHousehold/app/delByIds': staffOnly(residentStaff, ({ params }) => {
    const person = withResident(params.ids, params)
    if (!person) return refuse('住户不存在')
    const places = placesOf(person, params.communityId)
    const faces = facesOf(person, params.communityId!)
    state.memberships = state.memberships.filter((row) => !places.includes(row))
    state.faces = state.faces.filter((face) => !faces.includes(face))
    store.entries = store.entries.filter((entry) => entry !== entryOf(person, params.communityId))
    return ok()
  }),

  // Rooms
  '/sqBuilding/app/getListByPage': staffOnly(['sq:room'], ({ params }) => {
    const rows = state.buildings
      .filter(({ communityId }) => communityId === params.communityId)
      .map((building) => {
        const rooms = state.rooms.filter(({ buildingId }) => buildingId === building.id)
        return {
          ...building,
          communityName: findCommunity(building.communityId)!.name,
          num: rooms.length,
          unwantedNum: rooms.filter(isVacant).length,
        }
      })
    return paged(rows, params)
  }),
  '/sqRoom/app/statisticalByBuildingId': ofBuilding((rooms) => {
    const vacant = rooms.filter(isVacant).length
    return { 总房间: rooms.length, 已入住: rooms.length - vacant, 空置: vacant }
  }),
  '/sqRoom/app/getInfoByBuildingId': ofBuilding((rooms) => {
    const floors: Record<string, unknown[]> = {}
    for (const room of rooms)
      (floors[Number(room.name.slice(0, -2))] ??= []).push({
        ...roomRow(room),
        type: isVacant(room) ? '空置' : '已入住',
      })
    return floors
  }),

  // Faces
  '/persBioTemplate/app/uploadFaceImages'({ user, params: { communityId = '', base64Image } }) {
    const isKnown =
      user.staffOf.includes(communityId) || roomsOf(user).some((r) => r.communityId === communityId)
    if (!isKnown) return notYours()
    if (!base64Image) return refuse('请选择照片')
    if (facesOf(user, communityId).length >= findCommunity(communityId)!.appUploadFaceImageNumber)
      return refuse('人脸照片已达上限')
    addFaces(user, communityId, base64Image)
    return ok()
  },
  '/wyEmpProperty/app/getPropertyList': ({ user }) =>
    ok(
      user.staffOf.map((communityId) => {
        const { name, cityName, appUploadFaceImageNumber } = findCommunity(communityId)!
        const faceImage = staffFaces(user, communityId)[0]?.faceImage ?? ''
        const deptName = '物业服务中心'
        return { communityId, communityName: name, cityName, deptName, faceImage, appUploadFaceImageNumber }
      }),
    ),
  '/wyBioTemplate/app/getRegisteredFace': ({ user, params }) => ok(staffFaces(user, params.communityId)),
  '/wyBioTemplate/app/uploadFaceImages'({ user, params: { communityId = '', base64Image } }) {
    if (!user.staffOf.includes(communityId)) return notYours()
    if (!base64Image) return refuse('请选择照片')
    if (staffFaces(user, communityId).length >= findCommunity(communityId)!.appUploadFaceImageNumber)
      return refuse('人脸照片已达上限')
    store.faces.push({ id: newId(), personId: user.id, communityId, faceImage: keepPicture(base64Image) })
    return ok()
  },
  '/wyBioTemplate/app/deleteFaceImage'({ user, params }) {
    const face = store.faces.find(({ id, personId }) => id === params.id && personId === user.id)
    if (!face) return refuse('照片不存在')
    store.faces = store.faces.filter((row) => row !== face)
    return ok()
  },

  // Verified identities
  '/appUser/app/getVerifyStatusErrorByPhone'({ user, params }) {
    if (!user.isRealNameManage) return refuse('您没有实名管理权限')
    const person = state.people.find(({ password, phone }) => password && phone && phone === params.phone)
    if (!person) return refuse('未找到该账号')
    const { id, realName, gender, idCard } = person
    return ok({ id, realName, sex: gender + 1, idCard })
  },
  '/appUser/app/updateVerifyStatus'({ user, params }) {
    if (!user.isRealNameManage) return refuse('您没有实名管理权限')
    const people = (params.ids ?? '').split(',').map(findPerson)
    if (people.includes(undefined)) return refuse('未找到该账号')
    people.forEach((person) => (person!.verifyStatus = 1))
    return ok()
  },
}

function isVacant({ id }: { id: string }) {
  return !state.memberships.some(({ roomId }) => roomId === id)
}

/** Answers staff with data about the rooms of one building. */
function ofBuilding(tell: (rooms: typeof state.rooms) => unknown): Handler {
  return ({ user, params }) => {
    const building = state.buildings.find(({ id }) => id === params.buildingId)
    if (!building || !hasStaffPermission(user, building.communityId, 'sq:room')) return notYours()
    return ok(tell(state.rooms.filter(({ buildingId }) => buildingId === building.id)))
  }
}
