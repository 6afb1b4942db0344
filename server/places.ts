// The sample communities with their buildings and rooms.

export interface Community {
  id: string
  name: string
  cityName: string
  cityCode: string
  companyId: string
  /** 1 residential, 3 flats to let, 4 office park. */
  industryType: number
  /** 1 if only users with a verified identity may join. */
  verifyType: number
  repairPhone: string
  /** 1 if applications are approved automatically, 0 if the property office reviews them. */
  isAutoAuth: number
  /** How many photos of a face each person can have, and whether the property office reviews them. */
  appUploadFaceImageNumber: number
  isExamineFace: number
  /** 1 if residents can give a card to a member whom they add. */
  isAppAddMemberCanAddCard: number
  /** The fields that the application form requires or hides. */
  requiredFields: Record<string, string>
  hiddenFields: Record<string, string>
}

const community: Community = {
  id: '201',
  name: '枫林小区',
  cityName: '深圳市',
  cityCode: '4403',
  companyId: '301',
  industryType: 1,
  verifyType: 0,
  repairPhone: '0755-00000001',
  isAutoAuth: 0,
  appUploadFaceImageNumber: 3,
  isExamineFace: 0,
  isAppAddMemberCanAddCard: 0,
  requiredFields: {},
  hiddenFields: {},
}

export const communities: Community[] = [
  community,
  {
    ...community,
    id: '202',
    name: '河畔科技园',
    cityName: '广州市',
    cityCode: '4401',
    companyId: '302',
    industryType: 4,
    repairPhone: '020-00000002',
    isExamineFace: 1,
    hiddenFields: { certNo: '1' },
  },
  {
    ...community,
    id: '203',
    name: '安居公寓',
    companyId: '303',
    industryType: 3,
    verifyType: 1,
    repairPhone: '0755-00000003',
    isAppAddMemberCanAddCard: 1,
    requiredFields: { certNo: '1' },
  },
  { ...community, id: '204', name: '梅园新村', repairPhone: '0755-00000004', isAutoAuth: 1 },
]

export const buildings = [
  { id: '401', name: '1栋', communityId: '201' },
  { id: '402', name: '2栋', communityId: '201' },
  { id: '403', name: 'A座', communityId: '202' },
  { id: '404', name: '南楼', communityId: '203' },
  { id: '405', name: '3栋', communityId: '201' },
  { id: '406', name: '1栋', communityId: '204' },
]

export interface Room {
  id: string
  name: string
  buildingId: string
  communityId: string
  /** For office parks: 0 other, 1 office, 2 meeting room, 3 flat, 4 workplace, 5 shared office. */
  type: number
}

export const rooms: Room[] = [
  { id: '501', name: '1801', buildingId: '401', communityId: '201', type: 0 },
  { id: '502', name: '1802', buildingId: '401', communityId: '201', type: 0 },
  { id: '503', name: '0305', buildingId: '402', communityId: '201', type: 0 },
  { id: '504', name: '1203', buildingId: '403', communityId: '202', type: 1 },
  { id: '505', name: '1204', buildingId: '403', communityId: '202', type: 4 },
  { id: '506', name: '301', buildingId: '404', communityId: '203', type: 0 },
  { id: '507', name: '302', buildingId: '404', communityId: '203', type: 0 },
  { id: '508', name: '101', buildingId: '406', communityId: '204', type: 0 },
  // A high-rise with 50 floors of 20 rooms, to test lists and searches with many rows.
  ...Array.from({ length: 1000 }, (_, at) => ({
    id: String(10000 + at),
    name: `${Math.floor(at / 20) + 1}${String((at % 20) + 1).padStart(2, '0')}`,
    buildingId: '405',
    communityId: '201',
    type: 0,
  })),
]
