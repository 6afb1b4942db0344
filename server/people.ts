// The sample people. Their rooms are in `memberships.ts`.

export interface Person {
  id: string
  phone: string
  email: string
  /** Empty if the person has no account. They may still live in a room. */
  password: string
  /** Empty while the person is signed out. */
  accessToken: string
  realName: string
  nickname: string
  appAvatar: string
  /** 0 male, 1 female. */
  gender: number
  /** The communities where this person is property staff, and their permissions there. */
  staffOf: string[]
  permList: string[]
  /** 1 if this person may mark accounts as verified. */
  isRealNameManage?: number
  /** -1 if the person isn't an installer. */
  installEmpType: number
  /** 1 if the identity is verified. */
  verifyStatus: number
  idCard?: string
  certType?: number
  nation?: string
  /** 1 if doors open automatically when this person's phone is near. */
  isNearOpenDoorParam?: number
  /** If set, the next sign-in counts as coming from an unfamiliar phone and needs this code. */
  secondCode?: string
}

const resident: Person = {
  id: '1001',
  phone: '13800000001',
  email: 'xiaoyu@hestrel.example',
  password: 'Hestrel.1',
  accessToken: '',
  realName: '陈晓雨',
  nickname: '晓雨',
  appAvatar: '',
  gender: 1,
  staffOf: [],
  permList: [],
  installEmpType: -1,
  verifyStatus: 1,
  idCard: '440300199001010026',
}

/** Assigning this to a person deletes their account. */
export const withoutAccount = {
  email: '',
  password: '',
  accessToken: '',
  nickname: '',
  appAvatar: '',
  staffOf: [],
  permList: [],
  installEmpType: -1,
  verifyStatus: 0,
}

/** A person without an account, unless `fields` contain one. */
export const newPerson = (
  fields: Pick<Person, 'id' | 'phone' | 'realName' | 'gender'> & Partial<Person>,
): Person => ({ ...withoutAccount, ...fields })

export const people: Person[] = [
  resident,
  {
    ...resident,
    id: '1002',
    phone: '13800000002',
    email: 'wangqiang@hestrel.example',
    password: 'Hestrel.2',
    realName: '王强',
    nickname: '王强',
    gender: 0,
    idCard: '440300198807070035',
    staffOf: ['201', '203'],
    permList: [
      'wy:complaints',
      'wy:repairs',
      'pers:identityAuth',
      'pers:empHousehold',
      'sq:room',
      'pay:wyLivingPaymentRecord',
      'pay:wyLivingPaymentOrder:list',
      'video:CamAlarmEventLog',
      'om:omSiteApptRecord:payOmSiteByRecordId',
      'om:omSiteApptRecord:uploadPaymentVoucher',
      'om:omSiteApptRecord:uploadInspection',
      'om:omSiteApptRecord:depositRefund',
      'park:parkDevice',
      'park:parkParkingOrder',
      'park:parkRealTimeMonitoring',
      'park:parkInParkRecord',
      'park:parkInParkRecord:remove',
      'park:parkCardOrder',
      'park:parkFinanceReport',
      'park:parkRoster',
      'park:parkRoster:add',
      'park:parkRoster:update',
      'park:parkRoster:remove',
      'park:parkCards',
      'park:parkCard:handle',
      'park:parkCard:delay',
      'park:parkCard:refund',
    ],
    isRealNameManage: 1,
    installEmpType: 1,
  },
  {
    ...resident,
    id: '1003',
    phone: '13800000003',
    email: '',
    password: 'Hestrel.3',
    realName: '李想',
    nickname: '',
    gender: 0,
    verifyStatus: 0,
    secondCode: '246810',
  },
  newPerson({ id: '1004', phone: '13800000004', password: 'Hestrel.4', realName: '', gender: -1 }),
  newPerson({
    id: '1005',
    phone: '13800000005',
    password: 'Hestrel.5',
    realName: '周敏',
    nickname: '周敏',
    gender: 1,
    verifyStatus: 1,
    staffOf: ['202'],
    permList: [
      'om:omSiteApptRecord:payOmSiteByRecordId',
      'om:omSiteApptRecord:uploadPaymentVoucher',
      'om:omSiteApptRecord:uploadInspection',
      'om:omSiteApptRecord:depositRefund',
    ],
  }),
  newPerson({
    id: '1101',
    phone: '13900000101',
    realName: '陈国安',
    gender: 0,
    idCard: '440300196003020038',
  }),
  newPerson({ id: '1102', phone: '', realName: '陈小满', gender: 1 }),
  newPerson({
    id: '1103',
    phone: '13900000103',
    realName: '吴建国',
    gender: 0,
    idCard: '440300199205060031',
  }),
  newPerson({ id: '1104', phone: '13900000104', realName: '林芳', gender: 1 }),
  newPerson({ id: '1105', phone: '13900000105', realName: '何静', gender: 1 }),
]

/**
 * The user's id in the companion mini-program, which also replaces the plate of a car that has none. In a browser, all
 * users without an account share one id.
 */
export const openIdOf = (person?: Person) => `sample-open-id-${person?.id ?? 'visitor'}`

/** The code in every verification message. */
export const sampleCode = '123456'

export const sampleAccountLines = people.flatMap(({ id, phone, password }) => {
  const role = { 1001: 'resident', 1002: 'property staff', 1004: 'no home yet' }[id]
  return role ? [`${phone}  ${password}  ${role}`] : []
})
