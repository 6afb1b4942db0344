import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { $sdkUtil } from '@/common/sdkUtil'
import { setLocale } from '@/locale'
import { goBack, registerPages, shownPage, currentPage } from '@/navigation'
import { dialogs, feedback } from '@/navigation/dialogs'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { readStored, removeStored, store } from '@/platform/storage'
import { $editUserInfo } from '@/records'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { openNearestDoor } from '../nearestDoor'
import { pages } from '../routes'
import DoorOpened from './DoorOpened.vue'
import Doors from './Doors.vue'

vi.mock('../deviceReports')
await setLocale('zh-CN')

const ways = { isFunctionRemoteOpenDoor: 1, isFunctionBluetoothDoor: 1, isFunctionVideoDoor: 1 }
const currentCommunity = { id: '201', name: '枫林小区' }
let server: ReturnType<typeof startServer>

beforeEach(() => {
  server = startServer('1001', { currentCommunity })
  simulatedDoors.reset()
  simulatedDoors.delay = 0
  dialogs.splice(0)
  feedback.toast = null
  removeStored('doorOpeningTypeIndex', 'isOpenQuickDoorOpen')
  store('homeInfo', { currentCommunity, functionConfig: ways })
  registerPages(pages)
})

async function open() {
  const app = await openAsPage(Doors)
  await vi.waitFor(() => expect(app.text()).toContain('小区东门'))
  return app
}

const openedPage = '/sub-package1/pages/open-door-success/open-door-success'
// Preload the page: loading it takes longer than the tests wait.
await pages[openedPage]!()

test.each([
  [0, '开门成功', '.van-icon-checked', 1],
  [11001, '开门指令已下发', '.van-icon-info-o', 0],
])('a remote opening that the server answers with code %i shows: %s', async (code, msg, mark, sounds) => {
  server.answer('openDoor', { code, msg })
  const playSound = vi.spyOn($sdkUtil, 'openDoorAduioPlay').mockReset()
  const app = await open()
  await app.find('.door').trigger('keydown', { key: 'Enter' })
  await vi.waitFor(() => expect(currentPage()!.path).toBe(openedPage))
  await flushPromises()
  expect(app.find('.door-opened').text()).toMatch(new RegExp(`^${msg}\\s*小区东门`))
  expect(app.find(mark).exists()).toBe(true)
  expect(playSound).toHaveBeenCalledTimes(sounds)
})

test.each([
  ['设备不在线', 1, '设备不在线，是否需要进行蓝牙开门\n小区东门'],
  ['', 1, '远程开门失败，是否需要进行蓝牙开门\n小区东门'],
  ['设备不在线', 0, '设备不在线，蓝牙开门未启用'],
  [undefined, 1, '网络超时，是否需要进行蓝牙开门\n小区东门'],
])('a failed remote opening ("%s", Bluetooth %i) shows: %s', async (msg, isFunctionBluetoothDoor, text) => {
  store('homeInfo', { currentCommunity, functionConfig: { ...ways, isFunctionBluetoothDoor } })
  const app = await open()
  if (msg === undefined) server.offline = true
  else server.refuse('openDoor', msg)
  await app.find('.door').trigger('click')
  await vi.waitFor(() => expect(dialogs[0]?.modal?.content ?? feedback.toast?.title).toBe(text))
  expect(currentPage()!.path).not.toBe(openedPage)
  expect(feedback.loading).toBeNull()
})

test('a late failure names the door that stays shut, as another one may have opened by then', async () => {
  server.refuse('openDoor', '设备不在线')
  const app = await open()
  const answerNow = server.hold('openDoor')
  await app.find('.door').trigger('click')
  goBack()
  answerNow()
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('小区东门 - 设备不在线'))
})

test.each([
  [0, true],
  [-107, false],
])('after a failed remote opening, a Bluetooth answer of %i opens the door: %s', async (code, opens) => {
  server.refuse('openDoor', '设备不在线')
  simulatedDoors.reply('blueToothOpenDoor', code)
  const app = await open()
  await app.find('.door').trigger('click')
  await vi.waitFor(() => expect(dialogs).toHaveLength(1))
  dialogs[0]!.close(0)
  await vi.waitFor(() =>
    expect(
      currentPage()!.path === openedPage || feedback.toast?.title === '设备正在处理数据，请稍后再试',
    ).toBe(true),
  )
  expect(currentPage()!.path === openedPage).toBe(opens)
})

test.each([
  [2, { isFunctionVideoDoor: 0 }, '远程开门'],
  [0, { isFunctionRemoteOpenDoor: 0 }, '蓝牙开门'],
  [2, {}, '门口视频'],
])('with tab %i used last and the settings %j, the page opens at the tab %s', async (index, config, tab) => {
  store('doorOpeningTypeIndex', index)
  store('homeInfo', { currentCommunity, functionConfig: { ...ways, ...config } })
  const app = await openAsPage(Doors)
  await vi.waitFor(() => expect(app.find('[role=tab][aria-selected=true]').text()).toBe(tab))
})

test('after a sign-in, the user can reload the page if the community’s settings fail to load', async () => {
  removeStored('homeInfo')
  server.offline = true
  const app = await openAsPage(Doors)
  await vi.waitFor(() => expect(app.find('.page-failed').exists()).toBe(true))
  expect(app.text()).not.toContain('暂未开放')
  server.offline = false
  await app.find('.page-failed').trigger('click')
  await vi.waitFor(() => expect(app.text()).toContain('小区东门'))
})

test('somebody who has just been admitted to their first community sees its doors', async () => {
  $editUserInfo('currentCommunity', undefined)
  store('homeInfo', { platformConfig: {} })
  await open()
})

test('the page shows the stored doors while offline, and an error once they are too old', async () => {
  await open()
  server.offline = true
  const app = await open()
  expect(app.findAll('.door').length).toBeGreaterThan(0)
  $editUserInfo('devListTime-201', 0)
  const later = await openAsPage(Doors)
  await vi.waitFor(() => expect(later.text()).toContain('加载失败'))
})

test.each([
  ['tries again if that opening fails', undefined, [false, true]],
  ['does nothing if that opening succeeds', { devSn: '1700000001', doorName: '小区东门' }, [false]],
])('a tap during an automatic opening %s', async (_, door, shown) => {
  const opening = vi.spyOn($sdkUtil, 'oclickOneKeyOpen').mockResolvedValue(door)
  await Promise.all([openNearestDoor(false), openNearestDoor(true), openNearestDoor(true)])
  expect(opening.mock.calls.map(([, showUi]) => showUi)).toEqual(shown)
  opening.mockRestore()
})

test('a running opening continues after the user leaves, and another tap starts no second one', async () => {
  let isNear = false
  simulatedDoors.onCall = (method) => void (isNear ||= method === 'blueToothOpenDoor')
  simulatedDoors.delay = 300
  const app = await open()
  await app.find('.open').trigger('click')
  await vi.waitFor(() => expect(feedback.loading).not.toBeNull())
  goBack()
  await vi.waitFor(() => expect(isNear).toBe(true), 3000)
  expect(feedback.loading).toBeNull()
  await openNearestDoor(true)
  expect(feedback.toast?.title).toBe('小区东门 - 开门成功')
})

test.each([
  ['opens after a door has opened', false, 1],
  ['doesn’t open during a call', true, 0],
])('an advertiser’s page %s', async (_, isCall, times) => {
  store('homeInfo', { currentCommunity, platformConfig: { adpidAppOpenDoorUrl: 'https://shop.example/' } })
  const openWindow = vi.spyOn(window, 'open').mockReset().mockReturnValue(null)
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await openAsPage(DoorOpened)
  shownPage()!.isCall = isCall
  vi.advanceTimersByTime(1000)
  vi.useRealTimers()
  shownPage()!.isCall = false
  expect(openWindow).toHaveBeenCalledTimes(times)
})

test.each([
  [0, true],
  [5, undefined],
])('the quick-opening switch changes only if the server saves it (code %i)', async (code, kept) => {
  server.answer('updateById', { code, msg: '系统繁忙' })
  const app = await open()
  const quickOpen = app.find('[role=switch]')
  await quickOpen.trigger('click')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe(kept ? '设置成功' : '系统繁忙'))
  await flushPromises()
  expect(quickOpen.attributes('aria-checked')).toBe(String(!!kept))
  expect(readStored('isOpenQuickDoorOpen')).toBe(kept)
})

test.each([
  ['no list', {}],
  ['a list that is too old', { 'devList-201': [{ devSn: '1', doorName: '' }], 'devListTime-201': 0 }],
])('the page shows the server’s error when the doors fail to load and the phone has %s', async (_, kept) => {
  $editUserInfo(kept)
  server.refuse('getDoorRole')
  const app = await openAsPage(Doors)
  await vi.waitFor(() => expect(app.text()).toContain('加载失败'))
  expect(feedback.toast?.title).toBe('系统繁忙')
})
