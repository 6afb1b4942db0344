// The members of rooms, and applications to join.

export interface Fingerprint {
  id: string
  /** The number of the fingerprint in the lock. */
  fanxuFingerId: string
}

/** A person's role in a room. */
export interface Membership {
  id: string
  personId: string
  roomId: string
  /** 0 household member, 1 owner, 2 family, 3 tenant. */
  identityType: number
  /** The start and end of the stay, "YYYY-MM-DD HH:mm:ss". Empty if unlimited. */
  chenkInTime: string
  expireEndTime: string
  /** 1 if calls from the door station ring on this person's phone. */
  isSipCallAnswer: number
  cardNos: string[]
  fingerprints: Fingerprint[]
}

export const [household, owner, family, tenant] = [0, 1, 2, 3] as const

export const newMembership = (
  id: string,
  personId: string,
  roomId: string,
  identityType: number,
  more: Partial<Membership> = {},
): Membership => ({
  id,
  personId,
  roomId,
  identityType,
  chenkInTime: '',
  expireEndTime: '',
  isSipCallAnswer: 1,
  cardNos: [],
  fingerprints: [],
  ...more,
})

const stay = { chenkInTime: '2026-01-01 12:00:00', expireEndTime: '2099-12-31 12:00:00' }

export const memberships: Membership[] = [
  newMembership('3001', '1001', '501', owner),
  newMembership('3002', '1101', '501', family),
  newMembership('3003', '1102', '501', household, { isSipCallAnswer: 0 }),
  newMembership('3004', '1105', '501', tenant, stay),
  newMembership('3005', '1002', '502', owner),
  newMembership('3006', '1001', '504', owner),
  newMembership('3007', '1105', '504', family),
  newMembership('3008', '1001', '506', owner),
  newMembership('3009', '1103', '506', tenant, {
    ...stay,
    cardNos: ['0011223344'],
    fingerprints: [{ id: '71', fanxuFingerId: '1071' }],
  }),
  newMembership('3010', '1104', '506', family, { ...stay, cardNos: ['0011223355'] }),
  newMembership('3011', '1001', '507', owner),
]

/** A face that the doors of a community recognise. */
export interface Face {
  id: string
  personId: string
  communityId: string
  faceImage: string
}

export const faces: Face[] = [
  { id: '3501', personId: '1001', communityId: '201', faceImage: '/app/sample/avatar-1.png' },
  { id: '3502', personId: '1101', communityId: '201', faceImage: '/app/sample/avatar-2.png' },
  { id: '3503', personId: '1101', communityId: '201', faceImage: '/app/sample/avatar-3.png' },
]

/** An application to join a room, or to extend a stay. */
export interface Application {
  id: string
  /** The account that has sent the application. */
  userId: string
  roomId: string
  /** 0 by form, 1 by face, 2 by a member of the room for another person. */
  authType: number
  realName: string
  gender: number
  phone: string
  identityType: number
  certType: number
  certNo: string
  cardNo: string
  faceImage: string
  /** 0 waiting, 1 approved, 2 rejected, 3 withdrawn. */
  reviewStatus: number
  reviewResult: string
  rentStartTime: string
  rentEndTime: string
  /** 2 if it extends a stay. */
  applyWay: number
  createTime: string
  reviewTime: string
}

const application: Application = {
  id: '3801',
  userId: '1001',
  roomId: '503',
  authType: 0,
  realName: '陈晓雨',
  gender: 1,
  phone: '13800000001',
  identityType: owner,
  certType: 0,
  certNo: '',
  cardNo: '',
  faceImage: '',
  reviewStatus: 0,
  reviewResult: '',
  rentStartTime: '',
  rentEndTime: '',
  applyWay: 1,
  createTime: '2026-03-01 10:12:00',
  reviewTime: '',
}

export const applications: Application[] = [
  application,
  {
    ...application,
    id: '3802',
    roomId: '501',
    authType: 2,
    realName: '何静',
    phone: '13900000105',
    identityType: tenant,
    reviewStatus: 1,
    rentStartTime: stay.chenkInTime,
    rentEndTime: stay.expireEndTime,
    createTime: '2025-12-28 09:30:00',
    reviewTime: '2025-12-29 14:00:00',
  },
  {
    ...application,
    id: '3803',
    roomId: '502',
    reviewStatus: 2,
    reviewResult: '房号与登记不符，请核对后重新申请',
    createTime: '2025-11-02 20:15:00',
    reviewTime: '2025-11-03 09:00:00',
  },
  { ...application, id: '3804', reviewStatus: 3, createTime: '2025-11-01 08:00:00' },
  {
    ...application,
    id: '3806',
    userId: '1003',
    roomId: '10000',
    realName: '李想',
    gender: 0,
    phone: '13800000003',
    createTime: '2026-03-02 18:40:00',
  },
  {
    ...application,
    id: '3805',
    userId: '1003',
    roomId: '507',
    realName: '李想',
    gender: 0,
    phone: '13800000003',
    identityType: tenant,
    certNo: '440300199808080017',
    rentStartTime: '2026-04-01 12:00:00',
    rentEndTime: '2027-03-31 12:00:00',
  },
]
