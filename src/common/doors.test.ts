import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as navigation from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { store } from '@/platform/storage'
import { $getUserInfo, type Door } from '@/records'
import { startServer } from '@/test/server'
import { $fetchDevList, $getDevList, keptDoors } from './doors'

let server: ReturnType<typeof startServer>
const door = (devSn: string): Door => ({ devSn, doorName: '东门', appEkey: 'secret' })
const week = 604_800_000
const now = 1_700_000_000_000

beforeEach(() => {
  server = startServer()
  vi.spyOn(Date, 'now').mockReturnValue(now)
  vi.spyOn(navigation, 'restartAt').mockResolvedValue(true)
  store('userInfo', { accessToken: 'token' })
  navigation.hideToast()
})
afterEach(() => void vi.restoreAllMocks())

test('returns a community’s stored doors when the server refuses or doesn’t answer', async () => {
  server.answer('', { code: 0, msg: '', data: [door('1')] })
  expect(await $getDevList({ communityId: 201 })).toEqual({ code: 0, msg: '', data: [door('1')] })
  expect($getUserInfo()).toMatchObject({ 'devList-201': [door('1')], 'devListTime-201': now })

  server.answer('', { code: 5, msg: '系统繁忙' })
  expect(await $getDevList({ communityId: 201 })).toEqual({ code: 0, msg: '', data: [door('1')] })
  expect(feedback.toast?.title).toBe('系统繁忙')
  expect((await $getDevList({ communityId: 202 })).data).toBeUndefined()

  navigation.hideToast()
  await $fetchDevList({ communityId: 201, hasCallback: true })
  expect(feedback.toast).toBeNull()

  navigation.hideToast()
  const log = vi.spyOn(console, 'log')
  server.offline = true
  expect(await $getDevList({ communityId: 201 })).toEqual({ code: -2, msg: '网络超时', data: [door('1')] })
  expect(feedback).toMatchObject({ toast: null, loading: null })
  expect(JSON.stringify(log.mock.calls)).not.toContain('secret')
})

test('an answer without a list removes the stored doors', async () => {
  store('userInfo', { accessToken: 'token', 'devList-201': [door('1')] })
  server.answer('', { code: 0, msg: '', data: null })
  expect((await $getDevList({ communityId: 201 })).data).toEqual([])
  expect($getUserInfo()).toMatchObject({ 'devList-201': [] })
})

test('stores the doors of all communities separately, and stores nothing if no community is given', async () => {
  server.answer('', { code: 0, msg: '', data: [door('1')] })
  await $fetchDevList()
  expect($getUserInfo()).toEqual({ accessToken: 'token' })
  await $fetchDevList({ url: '/sqDoor/app/getAllDoorRole' })
  expect($getUserInfo()).toEqual({ accessToken: 'token', allDevList: [door('1')], allDevListTime: now })
})

test.each([
  [week, []],
  [week - 1, [door('1')]],
])('without an answer, a door list stored %i ms ago gives %j', async (age, data) => {
  store('userInfo', { 'devList-201': [door('1')], 'devListTime-201': now - age })
  server.offline = true
  expect((await $getDevList({ communityId: 201 })).data).toEqual(data)
})

test('doors stored for a week are deleted, even if the user then sets the phone’s date back', () => {
  store('userInfo', { 'devList-201': [door('1')], 'devListTime-201': now })
  const seen = [0, week, 0].map((age) => {
    vi.mocked(Date.now).mockReturnValue(now + age)
    return keptDoors(201)
  })
  expect(seen).toEqual([[door('1')], undefined, undefined])
})

test('a request for doors ends with code 1028 when the sign-in has expired', async () => {
  server.answer('', { code: 1028, msg: '登录已过期' })
  expect(await $getDevList({ communityId: 201 })).toEqual({ code: 1028, msg: '' })
  expect(feedback.toast?.title).toBe('登录已过期')
})
