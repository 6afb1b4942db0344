import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setLocale } from '@/locale'
import { registerPages } from '@/navigation'
import { dialogs, feedback } from '@/navigation/dialogs'
import { openAdapter } from '@/platform/bluetoothAdapter'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { appVisible } from '@/platform/visibility'
import { wait } from '@/platform/wait'
import { $editUserInfo, $getUserInfo, $removeUserInfo, type Door } from '@/records'
import { end, runOn } from '@/test/phone'
import { startServer } from '@/test/server'
import { $sdkUtil } from '.'

vi.mock(import('@/platform/bluetoothAdapter'), { spy: true })

await setLocale('zh-CN')
let server: ReturnType<typeof startServer>

const door = (devSn: string, doorName = devSn): Door => ({ devSn, doorName, ekeyType: 2 })

beforeEach(() => {
  vi.useFakeTimers({ now: 1_700_000_000_000 })
  simulatedDoors.reset()
  server = startServer()
  server.lose('')
  $removeUserInfo()
  $editUserInfo({ currentCommunity: { id: '201', name: '枫林小区' } })
  runOn('android', 'Android 11')
})

afterEach(() => {
  expect(feedback.loading).toBeNull()
  feedback.toast = null
  dialogs.splice(0)
  vi.useRealTimers()
})

test('finds doors by the digits of their serial number, and sorts them by signal', async () => {
  simulatedDoors.near = { 'X-456': -70, '123': -80, 'X-0789': -50 }
  const doors = [door('789'), door('123'), door('456'), door('124')]
  expect(await end($sdkUtil.bluetoothScanDevice(doors))).toBe(doors)
  expect(doors.map(({ devSn, RSSI }) => [devSn, RSSI])).toEqual([
    ['456', -70],
    ['123', -80],
    ['789', -1000000],
    ['124', -1000000],
  ])
})

test('one tap opens the nearest door and remembers it', async () => {
  $editUserInfo('devList-201', [door('1700000002'), door('1700000001')])
  const opened = await end($sdkUtil.oclickOneKeyOpen({ scanTime: 1300 }))
  expect(opened).toMatchObject({ devSn: '1700000001', keyType: 2 })
  expect($getUserInfo()).toMatchObject({ openNearFieldDevSn: '1700000001', openNearFieldTime: Date.now() })
})

test.each([
  ['no door if a distant device imitates the nearest one', { 'X-1700000001': -95 }, undefined],
  ['the nearest door if another device imitates a farther one', { 'X-1700000002': -38 }, '1700000001'],
  ['no door if other devices imitate both doors', { 'X-1700000001': -95, 'X-1700000002': -38 }, undefined],
  [
    'the nearest door if all signals vary',
    { a1700000001: -48, b1700000001: -71, '1700000002': -55, a1700000002: -75, b1700000002: -58 },
    '1700000001',
  ],
])('one tap opens %s', async (_, heard, opened) => {
  simulatedDoors.near = { '1700000001': -50, '1700000002': -78, ...heard }
  $editUserInfo('devList-201', [door('1700000001'), door('1700000002')])
  expect((await end($sdkUtil.oclickOneKeyOpen({ scanTime: 1300 })))?.devSn).toBe(opened)
  if (!opened) expect(feedback.toast?.title).toBe('请选择设备')
})

const second = door('1700000002')
test.each([
  ['no door while the app is hidden', () => void (appVisible.value = false), undefined],
  ['no door if the user has moved out', () => $editUserInfo('devList-201', []), undefined],
  ['the next door if the nearest is revoked', () => $editUserInfo('devList-201', [second]), second.devSn],
  ['the nearest door if nothing has changed', () => {}, '1700000001'],
  // Keep this last: the app remembers the tapped message as long as it runs.
  [
    'no door after the user has tapped a message',
    () => $sdkUtil.handlePushMsgListener({ url: 'https://hestrel.example' }),
    undefined,
  ],
])('without a tap, the app opens %s', async (_, happen, devSn) => {
  $editUserInfo({ accessToken: 'token', 'devList-201': [door('1700000001'), second] })
  simulatedDoors.onCall = (method) => method === 'blueToothScanDevice' && happen()
  const opened = await end($sdkUtil.oclickOneKeyOpen({ scanTime: 1300 }, false))
  appVisible.value = true
  expect(opened?.devSn).toBe(devSn)
})

const far = '设备距离太远，请靠近设备后重试'

test.each([
  ['none of the user’s doors is in range', { near: { '9': -50 } }, far],
  ['the scan finds no device', { near: {} }, '没有扫描到任何设备，请打开定位权限，靠近设备再重试'],
  ['the phone has scanned too often', { scan: [-112] }, '扫描过于频繁'],
  ['the scan gives no answer', { scan: [] }, '连接超时'],
  ['the installed app can’t scan', { missing: 'blueToothScanDevice' }, '操作失败'],
  ['the door is busy', { open: [-107] }, '设备正在处理数据，请稍后再试'],
  ['the door doesn’t answer', { open: [] }, '东门 - 通信连接超时'],
  ['the signal is weak', { open: [-105] }, '东门 - 蓝牙信号弱，请靠近设备后重试(code: -105)'],
  ['the error code is unknown', { open: [-77] }, '东门 - 开门失败(code: -77)'],
])('one tap opens no door and tells the user why if %s', async (_, trouble, text) => {
  const { near, scan, open, missing } = trouble as {
    near?: Record<string, number>
    scan?: number[]
    open?: number[]
    missing?: string
  }
  $editUserInfo('devList-201', [door('1700000001', '东门')])
  if (near) simulatedDoors.near = near
  if (scan) simulatedDoors.reply('blueToothScanDevice', ...scan)
  if (open) simulatedDoors.reply('blueToothOpenDoor', ...open)
  if (missing) simulatedDoors.missing.add(missing)

  expect(await end($sdkUtil.oclickOneKeyOpen({ scanTime: 1300 }))).toBeUndefined()
  expect(feedback.toast?.title).toBe(text)
  expect($getUserInfo()).not.toHaveProperty('openNearFieldDevSn')
})

test.each([
  [true, undefined, '无法获取绑定门禁'],
  [true, [], '无法获取绑定门禁'],
  [false, undefined, '无法获取绑定门禁'],
  [false, [], '暂无绑定设备'],
  [false, [door('1700000001')], '无法获取绑定门禁', 7],
])('one tap without doors tells the user so: showUi %s, list %o', async (showUi, doors, text, days = 0) => {
  $editUserInfo({ 'devList-201': doors, 'devListTime-201': Date.now() - days * 24 * 3600 * 1000 })
  expect(await end($sdkUtil.oclickOneKeyOpen({ scanTime: 1300 }, showUi))).toBeUndefined()
  expect(feedback.toast?.title).toBe(text)
})

test.each([
  ['had no door', []],
  ['had only a farther one', [door('1700000002')]],
])('one tap opens the nearest door, which the server has just given to a user who %s', async (_, before) => {
  $editUserInfo('devList-201', before)
  server.answer('', { code: 0, data: [door('1700000002'), door('1700000001')] })
  expect(await end($sdkUtil.oclickOneKeyOpen({ scanTime: 1300 }))).toMatchObject({ devSn: '1700000001' })
})

test.each([[[]], [[door('1700000001')]]])(
  'if the sign-in has expired, one tap reports that, not missing doors: %j',
  async (before) => {
    registerPages({ '/sub-package/pages/login/login': async () => ({ default: {} }) })
    $editUserInfo({ accessToken: 'token', 'devList-201': before })
    server.answer('', { code: 1028, msg: '登录已过期' })
    vi.mocked(openAdapter).mockImplementationOnce(() => wait(500).then(() => undefined as never))
    await end($sdkUtil.oclickOneKeyOpen({ scanTime: 1300 }))
    expect(feedback.toast?.title).toBe('登录已过期')
  },
)

test('near-field mode opens a door within the set distance, and again only after the interval', async () => {
  const opened: string[] = []
  simulatedDoors.onCall = (method, door) =>
    method === 'blueToothOpenDoor' && opened.push((door as Door).devSn)
  const attempt = (near: Record<string, number>) => {
    simulatedDoors.near = near
    return end($sdkUtil.bluetoothOpenDoorNearField())
  }
  $editUserInfo({ allDevList: [door('1'), door('2')] })
  await attempt({ 1: -50 })
  expect(opened).toEqual([])

  $editUserInfo({ openDoorDistance: 75, openingIntervalTimeSameDevice: 5 })
  await attempt({ 1: -81 })
  expect(opened).toEqual([])
  await attempt({ 1: -85, 2: -78 })
  expect(opened).toEqual(['2'])
  await attempt({ 2: -60 })
  expect(opened).toEqual(['2'])
  await vi.advanceTimersByTimeAsync(4000)
  await attempt({ 2: -60 })
  expect(opened).toEqual(['2', '2'])
})

test.each<[string, () => Promise<unknown>, string, object]>([
  [
    'one of the doors',
    () => $sdkUtil.bluetoothOpenDoor(door('1700000001')),
    '此功能需开启蓝牙，是否现在去开启？',
    { errCode: 0 },
  ],
  [
    'the nearest door',
    () => $sdkUtil.oclickOneKeyOpen({ scanTime: 1300 }),
    '请打开蓝牙',
    { devSn: '1700000001' },
  ],
])('to open %s, the app offers to switch Bluetooth on if it is off', async (_, open, question, opened) => {
  $editUserInfo('devList-201', [door('1700000001')])
  simulatedDoors.bluetoothOn = false
  expect(await end(open())).not.toMatchObject(opened)
  expect(dialogs[0]?.modal?.content).toBe(question)
  dialogs[0]!.close(0)
  await vi.advanceTimersByTimeAsync(0)
  expect(await end(open())).toMatchObject(opened)
})

test.each([
  ['iOS 13.1.2', '此功能需开启系统蓝牙，并打开设置-Hestrel-蓝牙进行授权，是否现在去授权？'],
  ['iOS 16.1', '此功能需开启蓝牙，是否现在去开启？'],
])('on %s, the app asks for Bluetooth with the right text', async (system, content) => {
  runOn('ios', system)
  simulatedDoors.bluetoothOn = false
  await end($sdkUtil.bluetoothOpenDoor(door('1700000001')))
  expect(dialogs[0]?.modal?.content).toBe(content)
})

test.each<[string, () => Promise<unknown>]>([
  ['one of the doors', () => $sdkUtil.bluetoothOpenDoor(door('1700000001'))],
  ['the nearest door', () => $sdkUtil.oclickOneKeyOpen({ scanTime: 1300 })],
])('in a browser, the user is sent to the app to open %s', async (_, open) => {
  $editUserInfo('devList-201', [door('1700000001')])
  vi.mocked(openAdapter).mockResolvedValueOnce({ errCode: 10002, errMsg: '' })
  await end(open())
  expect(feedback.toast?.title).toBe('请前往APP使用此功能')
  expect(dialogs).toEqual([])
})

test('on Android 12, the user must allow nearby devices before a door opens', async () => {
  runOn('android', 'Android 12')
  simulatedDoors.delay = 6000
  const opening = $sdkUtil.bluetoothOpenDoor(door('1700000001'))
  await vi.advanceTimersByTimeAsync(5500)
  expect(feedback.toast?.title).toBe('无法获取到设备权限')
  expect(await end(opening)).toMatchObject({ errCode: 0 })

  simulatedDoors.reply('obtainBluetoothpermission', 1)
  expect(await end($sdkUtil.bluetoothOpenDoor(door('1700000001')))).toBeUndefined()
  expect(dialogs[0]?.modal?.content).toContain('需要授权附近的设备权限')
})
