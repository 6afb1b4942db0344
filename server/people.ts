// The sample people. They live, work and open doors in the communities of places.ts.

export interface Person {
  id: string
  phone: string
  email: string
  password: string
  /** Set while the person is signed in. */
  accessToken: string
  realName: string
  nickname: string
  appAvatar: string
  /** 0 male, 1 female. */
  gender: number
  communityIds: string[]
  /** The communities where this person is property staff, and what they may do there. */
  staffOf: string[]
  permList: string[]
  /** -1: no installer. */
  installEmpType: number
  /** 1 once the identity is verified. */
  verifyStatus: number
  idCard?: string
  nation?: string
  /** What the property office tells this person, whose next sign-in comes from an unfamiliar phone. */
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
  communityIds: ['201', '202'],
  staffOf: [],
  permList: [],
  installEmpType: -1,
  verifyStatus: 1,
  idCard: '440300199001010026',
}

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
    communityIds: ['201'],
    staffOf: ['201'],
    permList: [
      'wy:complaints',
      'wy:repairs',
      'pers:identityAuth',
      'pers:empHousehold',
      'pay:wyLivingPaymentRecord',
      'pay:wyLivingPaymentOrder:list',
      'park:parkDevice',
      'park:parkParkingOrder',
    ],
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
    communityIds: [],
    verifyStatus: 0,
    secondCode: '246810',
  },
]

/** Every message with a verification code holds this one. */
export const sampleCode = '123456'

export const sampleAccounts = [
  ...people.slice(0, 2).map(({ phone, password }, at) => `${phone} ${password} (${at ? '物业' : '住户'})`),
  `验证码 ${sampleCode}`,
].join(', ')
