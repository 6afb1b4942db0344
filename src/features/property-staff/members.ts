// Property staff add a member to a room, or edit one.
import { withSeconds } from '@/common/format'
import { tenant, type Member, type MemberDetails, type NewMember } from '@/features/households'
import { ask } from '@/request'

type Place = Pick<Member, 'id' | 'communityId'>

/** The fields of the request. `known` is the record of an existing member. `hasStay` adds the dates of the stay. */
export function memberFields(member: NewMember, room: Place, known?: MemberDetails, hasStay = false) {
  const { rentStartTime, rentEndTime } = member
  const roomId = known?.roomId ?? room.id
  const certNo = member.certNo.trim()
  return {
    id: known?.empId,
    communityId: known?.communityId ?? room.communityId,
    roomId,
    roomIds: roomId,
    identityType: member.identityType,
    name: member.name.trim(),
    gender: member.gender,
    phone: member.phone.trim(),
    cardNo: member.cardNo.trim(),
    certType: member.certType || 0,
    certNo: certNo === known?.certNo ? undefined : certNo,
    // Sending the address of the current photo keeps it.
    faceFileBase64: member.faceFileBase64 || known?.faceImage || '',
    ...(member.identityType !== tenant && { rentStartTime: '', rentEndTime: '' }),
    ...(hasStay && {
      accStartdatetime: rentStartTime ? withSeconds(rentStartTime) : undefined,
      accEnddatetime: rentEndTime ? withSeconds(rentEndTime) : undefined,
    }),
  }
}

export const saveMember = (member: NewMember, room: Place, known?: MemberDetails, hasStay?: boolean) =>
  ask(
    known ? '/persEmpHousehold/app/update' : '/persEmpHousehold/app/add',
    memberFields(member, room, known, hasStay),
    { method: 'POST' },
  )
