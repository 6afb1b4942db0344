import { expect, test } from 'vitest'
import { newMember } from '@/features/households'
import { store } from '@/platform/storage'
import { $editAppInfo, $editUserInfo, type HomeRecord } from '@/records'
import { rowsOf, type Room } from './housing'
import { memberFields } from './members'
import { draftOf, fieldsOf, type ResidentRecord } from './residents'
import { tiles } from './workbench'

const resident: ResidentRecord = {
  id: '7',
  name: '王芳',
  phone: '13900000001',
  gender: 1,
  certType: -1,
  certNo: null,
  roomList: [{ id: '501', name: '1801', buildingId: '401', buildingName: '1栋', identityType: 0 }],
  persCardList: [{ cardNo: 'A-1001' }],
  faceImageList: [
    { id: 31, faceImage: '/a.jpg' },
    { id: 32, faceImage: '/b.jpg' },
  ],
  voipAccount: '87',
}

test('saving a resident sends what staff have changed, cleared and removed', () => {
  const draft = draftOf(resident)
  draft.phone = ''
  draft.photos = [draft.photos[1]!, { imagePath: 'data:new', imageBase64: 'bmV3' }]
  draft.cards.push('１００２，1003 ')
  draft.rooms = [
    { ...draft.rooms[0]!, identityType: '1' },
    { id: '502', name: '1802', buildingId: '401', buildingName: '1栋', identityType: '3' },
  ]
  const sent = Object.entries(fieldsOf(draft, resident)).filter(([, value]) => value !== undefined)
  expect(Object.fromEntries(sent)).toEqual({
    id: '7',
    name: '王芳',
    phone: '',
    gender: '1',
    'sqRoomEmpRelList[0].roomId': '501',
    'sqRoomEmpRelList[0].identityType': '1',
    'sqRoomEmpRelList[1].roomId': '502',
    'sqRoomEmpRelList[1].identityType': '3',
    cardNos: 'A-1001,1002,1003',
    cardNoList: 'A-1001,1002,1003',
    faceFiles: 'bmV3',
    removeFaceImageIds: '31',
    voipAccount: '87',
    faceImage: '/a.jpg',
  })
  expect(resident.persCardList).toHaveLength(1)
})

test.each([
  ['an owner', '1', false, { rentStartTime: '', rentEndTime: '' }],
  ['a relative in a rental flat', '2', true, { rentEndTime: '', accEnddatetime: '2027-03-01 18:30:00' }],
  ['a tenant', '3', true, { accStartdatetime: '2026-01-01 12:00:00', accEnddatetime: '2027-03-01 18:30:00' }],
])('saving a member sends the right dates of the stay for %s', (_, identityType, hasStay, stay) => {
  const room = { id: '501', communityId: '201' } as Room
  const dates = { rentStartTime: '2026-01-01 12:00', rentEndTime: '2027-03-01 18:30:00' }
  const fields = memberFields(newMember({ identityType, name: ' 王芳 ', ...dates }), room, undefined, hasStay)
  expect(fields).toMatchObject({ roomId: '501', roomIds: '501', name: '王芳', certType: 0, ...stay })
  expect('accEnddatetime' in fields).toBe(hasStay)
})

test('the list shows the floors in order, with two rooms in each row', () => {
  const rooms = (...names: string[]) => names.map((name) => ({ name }) as Room)
  const rows = rowsOf({ B2: null, B1: rooms('B101'), 10: rooms('1001'), 2: rooms('201', '202', '203') })
  expect(rows.map((row) => ('floor' in row ? row.floor : row.rooms.map(({ name }) => name)))).toEqual([
    '2',
    ['201', '202'],
    ['203'],
    '10',
    ['1001'],
    'B2',
    'B1',
    ['B101'],
  ])
})

test.each<[string, HomeRecord, Record<string, number>, string, string[]]>([
  ['no permissions', {}, {}, 'zh-CN', ['我的小区']],
  ['payment management', {}, { permAppPayLivingManage: 1 }, 'zh-CN', ['我的小区', '缴费账单', '报修审核']],
  ['payment management in English', {}, { permAppPayLivingManage: 1 }, 'en-US', ['我的小区']],
  ['permission for rooms', { permList: ['sq:room'] }, {}, 'en-US', ['我的小区', '房屋管理']],
  ['goods release', { functionConfig: { isReleaseMenu: 1 } }, {}, 'zh-CN', ['我的小区', '物品放行']],
])('staff see the right tiles on the workbench with %s', (_, home, department, language, shown) => {
  $editAppInfo('language', language)
  store('homeInfo', home)
  $editUserInfo({ functionConfig: home.functionConfig })
  store('home-wyDept', department)
  expect(tiles().map(({ text }) => text)).toEqual(shown)
})
