// Property staff add a member to a room, or edit one.
import { withSeconds } from '@/common/format'
import { cardNumbersIn } from '@/common/typedNumbers'
import { tenant, type Member, type MemberDetails, type NewMember } from '@/features/households'
import { request } from '@/request'

type Place = Pick<Member, 'id' | 'communityId'>

/** The fields of the request. `existing` is the record of a member to edit. `hasStay` adds the dates of the stay. */
export function memberFields(member: NewMember, room: Place, existing?: MemberDetails, hasStay = false) {
  const { rentStartTime, rentEndTime } = member
  const roomId = existing?.roomId ?? room.id
  const certNo = member.certNo.trim()
  return {
    id: existing?.empId,
    communityId: existing?.communityId ?? room.communityId,
    roomId,
    roomIds: roomId,
    identityType: member.identityType,
    name: member.name.trim(),
    gender: member.gender,
    phone: member.phone.trim(),
    cardNo: cardNumbersIn(member.cardNo),
    certType: member.certType || 0,
    certNo: certNo === existing?.certNo ? undefined : certNo,
    // Sending the address of the current photo keeps it.
    faceFileBase64: member.faceFileBase64 || existing?.faceImage || '',
    ...(member.identityType !== tenant && { rentStartTime: '', rentEndTime: '' }),
    ...(hasStay && {
      accStartdatetime: rentStartTime ? withSeconds(rentStartTime) : undefined,
      accEnddatetime: rentEndTime ? withSeconds(rentEndTime) : undefined,
    }),
  }
}

export const saveMember = (member: NewMember, room: Place, existing?: MemberDetails, hasStay?: boolean) =>
  request(
    existing ? '/persEmpHousehold/app/update' : '/persEmpHousehold/app/add',
    memberFields(member, room, existing, hasStay),
    { method: 'POST' },
  )
