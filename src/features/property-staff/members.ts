// Staff enter somebody into a room, or change who is there.
import { withSeconds } from '@/common/format'
import { tenant, type Member, type MemberDetails, type NewMember } from '@/features/households'
import { ask } from '@/request'

type Place = Pick<Member, 'id' | 'communityId'>

/** What is sent of a member. `known` is the record of one who is there already; without `hasStay` no end is set. */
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
    // The address says that the known photo stays.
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
