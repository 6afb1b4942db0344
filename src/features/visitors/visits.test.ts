import { beforeEach, expect, test } from 'vitest'
import { reactive } from 'vue'
import { $editAppInfo } from '@/records'
import { startServer } from '@/test/server'
import {
  appointmentChecks,
  emptyAppointment,
  endOf,
  withoutHiddenFields,
  offerOf,
  saveDraft,
  draftQuery,
  readDraftPerson,
  readScene,
  takeDraft,
  validityText,
} from './appointment'
import {
  findPlace,
  invitationChecks,
  invitationText,
  periodFault,
  usePeriodCorrection,
  type Invitation,
} from './invitation'
import { mayReview, readFlags, sharedText } from './visits'

beforeEach(() => $editAppInfo('language', 'zh-CN'))

const firstFault = (checks: [unknown, string][]) => checks.find(([holds]) => !holds)?.[1]

test.each([
  [{ roomId: '501' }, {}, false],
  [{ roomId: '501' }, { accEmpisReview: 1 }, true],
  [{ roomId: '501', carNumber: '粤B12345' }, { accEmpisReview: 1 }, false],
  [{ carNumber: '粤B12345' }, { parkEmpisReview: true }, true],
  [{ doorId: '601' }, { parkEmpisReview: true }, false],
  [{}, {}, true],
  [{ roomId: '501' }, undefined, true],
  [{ reviewStatus: 1 }, undefined, false],
])('the user may review the visit %j with the rights %j: %s', (visit, rights, may) => {
  expect(mayReview({ id: '1', communityId: '201', reviewStatus: 0, ...visit }, rights)).toBe(may)
})

const invitation: Invitation = {
  place: { name: '1栋/1801', communityId: '201', roomId: '501' },
  name: '周敏',
  phone: '13700000011',
  gender: '1',
  certNo: '440300199303030025',
  carNumber: '',
  visitReason: '',
  faceFileBase64: '',
  start: '2026-03-01 10:00',
  end: '2026-03-01 12:00',
  usageLimit: '0',
}
const all = { required: { roomId: true, certNo: true, carNo: true }, hidden: {} }

test.each([
  [{}, { ...all, visRegisterMode: 0 }, '请输入车牌号码'],
  [{ carNumber: '粤B12345' }, { ...all, visRegisterMode: 0 }, undefined],
  [{ place: undefined, phone: '1' }, all, '请选择楼栋/门禁'],
  [{ phone: '12' }, all, '请输入正确手机号'],
  [{ phone: '' }, all, undefined],
  [{ certNo: '' }, all, '请输入身份证号'],
  [{ certNo: '123' }, all, '请输入正确的身份证号'],
  [{ certNo: '' }, { ...all, hidden: { certNo: true } }, undefined],
  [{}, { ...all, visRegisterMode: 1 }, '请上传人脸图片或者填写车牌号码'],
  [{ faceFileBase64: 'x' }, { ...all, visRegisterMode: 1 }, undefined],
])('an invitation with %j under the rules %j gets the error: %s', (change, rules, fault) => {
  expect(firstFault(invitationChecks({ ...invitation, ...change }, rules))).toBe(fault)
})

test('a visit lasts no longer than the community allows', () => {
  const period = (end: string) => ({ start: '2026-03-01 23:00', end })
  expect(periodFault(period('2026-03-01 23:00'), 7200)).toBeUndefined()
  expect(periodFault(period('2026-03-02 01:00'), 7200)).toBeUndefined()
  expect(periodFault(period('2026-03-02 01:01'), 7200)).toBe('超出最大可选时长')
  expect(periodFault(period('2027-03-02 01:01'))).toBeUndefined()
  expect(periodFault(period('2026-03-01 22:59'), 7200)).toBe('结束时间不能小于开始时间')
})

test('an invalid end of a visit moves to two hours after the start, and follows it until the user picks another', () => {
  const period = reactive({ start: '2026-03-01 10:00', end: '2026-03-01 12:00' })
  const pickEnd = usePeriodCorrection(period)
  period.start = '2026-03-01 11:00'
  expect(period.end).toBe('2026-03-01 12:00')
  period.start = '2026-03-31 23:00'
  expect(period.end).toBe('2026-04-01 01:00')
  period.start = '2026-03-30 16:00'
  expect(period.end).toBe('2026-03-30 18:00')
  period.start = '2026-03-31 23:00'
  pickEnd('2026-04-01 08:00')
  period.start = '2026-04-01 07:00'
  expect(period.end).toBe('2026-04-01 08:00')
  pickEnd('2026-04-01 06:00')
  expect(period).toEqual({ start: '2026-04-01 07:00', end: '2026-04-01 09:00' })
})

test('the text for the visitor says how often and how long the pass can be used', () => {
  const content = encodeURIComponent(invitationText(invitation, { tempPwd: '246810' }))
  expect(
    sharedText({ content })
      .text.split('\n')
      .map((line) => line.trim()),
  ).toEqual([
    '[1栋/1801] 您的临时门禁通行码：',
    '密码：246810',
    '可用次数: 无限',
    '有效期：2026-03-01 10:00 ~ 2026-03-01 12:00',
    '[点击查看二维码]',
  ])
  // A link may contain text that isn't URL-encoded.
  expect(sharedText({ content: '100%' }).text).toBe('100%')
})

test('a switch from the server is off if it is "0", 0 or false', () => {
  expect(readFlags({ a: '0', b: 0, c: false, d: '1', e: 2 })).toEqual({
    a: false,
    b: false,
    c: false,
    d: true,
    e: true,
  })
  expect(readFlags(undefined)).toEqual({})
})

test.each([
  ['abc+/=', { communityCode: 'abc+/=' }],
  ['abc%2B%2F%3D', { communityCode: 'abc+/=' }],
  ['D--xyz%3D', { buildingCode: 'xyz=' }],
  [undefined, { communityCode: '' }],
])('the scanned code %s is read as %j', (scene, code) => expect(readScene(scene)).toEqual(code))

const filled = {
  ...emptyAppointment(),
  person: { name: '周敏', phone: '13700000011', gender: '1', certType: '0', certNo: '440300199303030025' },
  visitedEmp: '陈晓雨',
  roomId: '501',
  visitReason: '送伞',
}
const flags = { name: '1', certNo: '1', roomId: '1', visitedEmp: '1', faceFileBase64: '1' }
const ask = (change: object, settings: object, community: object = {}) => {
  const appointment = { ...filled, ...change }
  const place = {
    id: '201',
    isOpenWxminiUploadPhoto: 0,
    sqCommunityParam: { visAuthMode: 0, visRegisterMode: 0, visFieldCtrlDto: flags, ...settings },
    ...community,
  }
  return firstFault(appointmentChecks(appointment, offerOf(place, appointment), place))
}
const person = (change: object) => ({ person: { ...filled.person, ...change } })

test.each([
  ['no photo if the form has no field for it', {}, {}, {}, undefined],
  ['a photo if the form has a field for it', {}, {}, { isOpenWxminiUploadPhoto: 1 }, '请上传人脸照片'],
  [
    'no photo if the community doesn’t require one',
    {},
    { visRegisterMode: 2 },
    { isOpenWxminiUploadPhoto: 1 },
    undefined,
  ],
  ['a photo or a plate', {}, { visRegisterMode: 1 }, {}, '请上传人脸图片或者填写车牌号码'],
  ['a name', person({ name: ' ' }), {}, {}, '请输入姓名'],
  ['no name if it is hidden', person({ name: '' }), { visFieldHideCtrlDto: { name: 1 } }, {}, undefined],
  ['a valid phone number', person({ phone: '12' }), {}, {}, '请输入正确手机号'],
  ['a valid number for the chosen document', person({ certType: '2' }), {}, {}, '请输入正确的身份证号'],
  ['a gender if the document doesn’t show it', person({ certType: '1', gender: '' }), {}, {}, '请选择性别'],
  ['a community', {}, {}, { id: undefined }, '请选择项目'],
  ['the host’s name', { visitedEmp: '' }, {}, {}, '请输入被访人姓名'],
  ['the host’s phone number', {}, { isVerifyEmpPhone: 1 }, {}, '请输入被访人手机号'],
  ['no phone number of the host without a field', {}, { isVerifyEmpPhone: 1, visAuthMode: 1 }, {}, undefined],
  ['a room', { roomId: '' }, {}, {}, '请选择区域'],
  ['no room if the host is staff', { roomId: '', visitedEmpType: 2 }, {}, {}, undefined],
  [
    'an end after the start',
    { start: '2026-03-01 10:01', end: '2026-03-01 10:00' },
    { visDefaultDuration: -2 },
    {},
    '结束时间不能小于开始时间',
  ],
])('a visitor’s request needs %s', (_, change, settings, community, fault) => {
  expect(ask(change, settings, community)).toBe(fault)
})

test('a request contains only the fields that the form shows, not earlier input in hidden ones', () => {
  const sent = (hidden: object) =>
    withoutHiddenFields(
      filled,
      offerOf({ sqCommunityParam: { visFieldCtrlDto: flags, visFieldHideCtrlDto: hidden } }, filled),
    )
  expect(sent({ certNo: '1' }).person).toMatchObject({ name: '周敏', certNo: '', gender: '' })
  expect(sent({ name: '1', visitedEmp: '1' })).toMatchObject({ person: { name: '' }, visitedEmp: '' })
})

test('a link can invite only to the user’s own doors and rooms, and can’t rename them', async () => {
  startServer('1001', { currentCommunity: { id: '201', name: '枫林小区' } })
  const devSn = '1700000002,1700000004'
  expect(await findPlace({ communityId: '201', devSn, name: '小区东门' })).toEqual({
    communityId: '201',
    devSn: '1700000002',
    name: '1栋大堂',
  })
  expect(await findPlace({ communityId: '202', devSn })).toMatchObject({ name: '河畔科技园/A座闸机' })
  expect(await findPlace({ communityId: '201', roomId: '502', name: '1栋/1801' })).toBeUndefined()
})

test.each([
  [4, '2026-12-31 22:30', '2027-01-01 02:30', '提交后4小时内有效'],
  [-1, '2026-12-31 22:30', '2026-12-31 23:59', '提交后当天内有效'],
  [-2, '2026-12-31 22:30', 'as chosen', ''],
  [0, '2026-12-31 22:30', '2027-01-01 00:30', '提交后2小时内有效'],
])('with the duration %s, a visit that starts %s ends %s', (duration, start, end, text) => {
  expect(endOf({ start, end: 'as chosen' }, duration)).toBe(end)
  expect(validityText(duration)).toBe(text)
})

test('the form restores the visitor’s input once, and then deletes it', () => {
  const earlier = { ...filled.person, name: '', certNo: '' }
  saveDraft(filled, true)
  saveDraft({ ...filled, person: earlier }, true)
  expect(readDraftPerson(draftQuery())).toEqual(earlier)
  expect(takeDraft()).toMatchObject({ visitReason: '送伞' })
  expect(readDraftPerson(draftQuery())).toEqual(emptyAppointment().person)
  expect(takeDraft()).toBeUndefined()
})
