// Queries and changes for people, rooms and applications.
import { newMembership, owner, type Application } from './memberships.ts'
import { newPerson, type Person } from './people.ts'
import type { Room } from './places.ts'
import { newId, state } from './state.ts'
import { timeText } from './time.ts'

const byId = <Row extends { id: string }>(rows: Row[], id?: string) => rows.find((row) => row.id === id)

export const findCommunity = (id?: string) => byId(state.communities, id)
export const findRoom = (id?: string) => byId(state.rooms, id)
export const findPerson = (id?: string) => byId(state.people, id)
export const findDoor = (devSn?: string) => state.doors.find((door) => door.devSn === devSn)
export const lockOf = (roomId: string) => state.doors.find((door) => door.roomId === roomId)

const isOver = ({ expireEndTime }: { expireEndTime: string }) =>
  expireEndTime !== '' && expireEndTime < timeText(new Date())

/** Includes expired stays, which still appear in the user's list of rooms. */
export const membershipsOf = ({ id }: Pick<Person, 'id'>) =>
  state.memberships.filter(({ personId }) => personId === id)
export const roomsOf = (person: Pick<Person, 'id'>) =>
  membershipsOf(person).flatMap(({ roomId }) => findRoom(roomId) ?? [])
/** The person's role in a room, if they belong to it. */
export const membershipIn = (person: Pick<Person, 'id'> | undefined, roomId?: string) =>
  person && membershipsOf(person).find((row) => row.roomId === roomId)
export const ownsRoom = (person: Person, roomId?: string) =>
  membershipIn(person, roomId)?.identityType === owner

export const communityOf = (roomId: string) => findCommunity(findRoom(roomId)!.communityId)!
/** Owners and the community's staff manage the members and keys of a room. */
export const mayManage = (person: Person, roomId: string) =>
  ownsRoom(person, roomId) || person.staffOf.includes(findRoom(roomId)?.communityId ?? '')

/** Whether the person is property staff of the community and has this permission. */
export const hasStaffPermission = (person: Person, communityId: string | undefined, permission: string) =>
  person.staffOf.includes(communityId ?? '') && person.permList.includes(permission)

/** The communities where the person has a room or works as property staff. */
export const communityIdsOf = (person: Person) => [
  ...new Set([...roomsOf(person).map(({ communityId }) => communityId), ...person.staffOf]),
]
export const communitiesOf = (person: Person) => {
  const ids = communityIdsOf(person)
  return state.communities.filter(({ id }) => ids.includes(id))
}

/** A room as lists contain it, with the names of its building and community. */
export function roomRow(room: Room) {
  const community = findCommunity(room.communityId)!
  return {
    ...room,
    buildingName: byId(state.buildings, room.buildingId)!.name,
    communityName: community.name,
    cityName: community.cityName,
    industryType: community.industryType,
    isAppApplyInCompulsorySelfie: 0,
  }
}

export const facesOf = (person: Person, community: string) =>
  state.faces.filter(({ personId, communityId }) => personId === person.id && communityId === community)

/** The members of a room, as lists contain them. */
export function memberRows(roomId: string) {
  const room = roomRow(findRoom(roomId)!)
  const community = findCommunity(room.communityId)!
  const lock = lockOf(roomId)
  return state.memberships
    .filter((row) => row.roomId === roomId)
    .flatMap((row) => {
      const person = findPerson(row.personId)
      if (!person) return []
      const photos = facesOf(person, room.communityId)
      const { cardNos, fingerprints, personId, ...membership } = row
      return {
        ...membership,
        empId: personId,
        communityId: room.communityId,
        communityName: room.communityName,
        buildingName: room.buildingName,
        roomName: room.name,
        industryType: room.industryType,
        name: person.realName || person.nickname || person.phone,
        gender: Math.max(person.gender, 0),
        phone: person.phone,
        certType: person.certType ?? 0,
        certNo: person.idCard ?? '',
        faceImage: photos.map(({ faceImage }) => faceImage).join(),
        faceCount: photos.length,
        appUploadFaceImageNumber: community.appUploadFaceImageNumber,
        isAppAddMemberCanAddCard: community.isAppAddMemberCanAddCard,
        cardNos: cardNos.join(),
        persBioFingerprintList: fingerprints,
        isBindDoorLock: lock ? 1 : 0,
        sqCommunityParam: { fingerprintSyncMode: lock?.fingerprintSyncMode },
      }
    })
}

/** One of the user's rooms, with the user's role and the room's lock. */
export function ownRoomRow(person: Person, room: Room) {
  const membership = membershipIn(person, room.id)!
  const community = findCommunity(room.communityId)!
  const lock = lockOf(room.id)
  return {
    ...lock,
    ...roomRow(room),
    roomEmpRelId: membership.id,
    empId: person.id,
    identityType: membership.identityType,
    isSipCallAnswer: membership.isSipCallAnswer,
    accEndDatetime: membership.expireEndTime,
    isExpireEnd: isOver(membership) ? 1 : 0,
    faceImage: facesOf(person, room.communityId)[0]?.faceImage ?? '',
    appUploadFaceImageNumber: community.appUploadFaceImageNumber,
    isAppAddMemberCanAddCard: community.isAppAddMemberCanAddCard,
    isBindDoorLock: lock ? 1 : 0,
    lockRemainingBattery: lock?.electricity,
    deviceId: lock?.devId,
  }
}

/** An application as lists contain it, with the names of its room, building and community. */
export function applicationRow(application: Application) {
  const { communityId, communityName, buildingName, name } = roomRow(findRoom(application.roomId)!)
  const appUserPhone = findPerson(application.userId)?.phone ?? ''
  return { ...application, communityId, communityName, buildingName, roomName: name, appUserPhone }
}

export function addApplication(user: Person, fields: Partial<Application> & { roomId: string }) {
  const application: Application = {
    id: newId(),
    userId: user.id,
    authType: 0,
    realName: user.realName,
    gender: user.gender,
    phone: user.phone,
    identityType: 0,
    certType: 0,
    certNo: '',
    cardNo: '',
    faceImage: '',
    reviewStatus: 0,
    reviewResult: '',
    rentStartTime: '',
    rentEndTime: '',
    applyWay: 1,
    createTime: timeText(new Date()),
    reviewTime: '',
    ...fields,
  }
  state.applications.unshift(application)
  if (findCommunity(findRoom(application.roomId)!.communityId)!.isAutoAuth) review(application, 1)
  return application
}

/** Decides on an application: 1 approves it, 2 rejects it. */
export function review(application: Application, reviewStatus: number, reviewResult = '') {
  Object.assign(application, { reviewStatus, reviewResult, reviewTime: timeText(new Date()) })
  if (reviewStatus === 1) admit(application)
}

function admit(application: Application) {
  const { roomId, identityType, rentStartTime, rentEndTime, cardNo, faceImage } = application
  const person = personOf(application)
  const membership = membershipIn(person, roomId)
  if (membership) return void (membership.expireEndTime = rentEndTime)
  state.memberships.push(
    newMembership(newId(), person.id, roomId, identityType, {
      chenkInTime: rentStartTime,
      expireEndTime: rentEndTime,
      cardNos: cardNo.split(',').filter(Boolean),
    }),
  )
  const { communityId } = findRoom(roomId)!
  if (faceImage) state.faces.push({ id: newId(), personId: person.id, communityId, faceImage })
}

/** The person whom an application is about: its author, or a new or known person whom a member adds. */
function personOf({ authType, userId, phone, realName, gender, certType, certNo }: Application) {
  const existing =
    authType === 2 ? state.people.find((one) => phone && one.phone === phone) : findPerson(userId)
  const person = existing ?? newPerson({ id: newId(), phone, realName, gender })
  if (!existing) state.people.push(person)
  person.realName ||= realName
  if (certNo) person.idCard ??= certNo
  person.certType ??= certType
  return person
}
