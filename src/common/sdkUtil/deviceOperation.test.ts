import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setLocale } from '@/locale'
import * as navigation from '@/navigation'
import { dialogs, feedback } from '@/navigation/dialogs'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { readStored, removeStored } from '@/platform/storage'
import { end, runOn } from '@/test/phone'
import { startServer } from '@/test/server'
import { $sdkUtil } from '.'

vi.mock(import('@/navigation'), async (actual) => {
  const { $showToast, $showLoading, ...others } = await actual()
  return { ...others, $showToast: vi.fn($showToast), $showLoading: vi.fn($showLoading) }
})

await setLocale('zh-CN')

const device = { devSn: '1700000001' }
const passwords = { oldPwd: '123456', newPwd: '654321' }

const texts = ({ mock }: { mock: { calls: unknown[][] } }) => mock.calls.map(([text]) => text)
const toasts = () => texts(vi.mocked(navigation.$showToast))
const indicators = () => texts(vi.mocked(navigation.$showLoading))

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2024, 2, 3, 9, 7, 5) })
  vi.clearAllMocks()
  simulatedDoors.reset()
  removeStored('historyWifiList', 'historyServerIPList')
  runOn('android', 'Android 11')
})
afterEach(() => {
  expect(feedback.loading).toBeNull()
  vi.useRealTimers()
})

const { modifyPwd, deleteCard, cleanCard, readEID, getSimstatus, setDeviceStaticIP } = $sdkUtil
const address = { staticIP: '', subnetMask: '', gateway: '', dnsServer: '', dhcpEnable: 1 } as const

test.each<[string, string, number[], () => Promise<unknown>, given: boolean, toast?: string]>([
  ['a success (no message)', 'modifyPwd', [0], () => modifyPwd(device, passwords), true],
  ['a success', 'modifyPwd', [0], () => modifyPwd(device, passwords, true), true, '配置紧急开门密码成功'],
  ['a time-out', 'modifyPwd', [48], () => modifyPwd(device, passwords), false, '配置紧急开门密码超时'],
  ['no reply', 'modifyPwd', [], () => modifyPwd(device, passwords), false, '配置紧急开门密码超时'],
  ['a known error code', 'modifyPwd', [3], () => modifyPwd(device, passwords), false, '设备旧密码错误'],
  ['another code', 'modifyPwd', [99], () => modifyPwd(device, passwords), false, '配置紧急开门密码失败(99)'],
  [
    'a known error code, joined with the failure’s text',
    'setDeviceStaticIP',
    [-106],
    () => setDeviceStaticIP(device, address),
    false,
    '设备不在附近配置设备IP地址失败(-106)',
  ],
  ['a card that was already gone (no message)', 'deleteCard', [18], () => deleteCard(device, '1'), true],
  ['a mistyped card', 'deleteCard', [18], () => deleteCard(device, '1', true), true, '有卡号不在设备上'],
  ['a card that can’t be deleted', 'deleteCard', [99], () => deleteCard(device, '1'), true, '删卡失败(99)'],
  ['cards that can’t be cleared', 'cleanCard', [99], () => cleanCard(device), false, '清除卡数据失败(99)'],
  ['an unreadable identity card', 'readEID', [5], () => readEID(device), false, '获取身份证信息失败（5）'],
  ['an unreadable SIM (no message)', 'getSimstatus', [5], () => getSimstatus(device), false],
])('gives the right result and message for %s', async (_, method, codes, operate, given, toast) => {
  simulatedDoors.reply(method, ...codes)
  const answer = await end(operate())
  expect(answer).toEqual(given ? expect.objectContaining({ errorCode: codes[0] }) : undefined)
  expect(toasts()).toEqual(toast ? [toast] : [])
})

test('a message names its device if the user has left the device’s page', async () => {
  const changing = modifyPwd({ ...device, devName: '东门' }, passwords, true)
  await vi.advanceTimersByTimeAsync(100)
  navigation.stack.push({ route: {} } as never)
  await end(changing)
  navigation.stack.pop()
  expect(toasts()).toEqual(['东门 1700000001 - 配置紧急开门密码成功'])
})

test('the user is told if the installed app lacks a device function', async () => {
  simulatedDoors.missing.add('modifyPwd')
  expect(await end(modifyPwd(device, passwords))).toBeUndefined()
  expect(toasts()).toEqual(['功能不支持'])
})

test.each([true, false])('background requests show the user nothing, Bluetooth on: %s', async (isOn) => {
  runOn('android', 'Android 12')
  simulatedDoors.bluetoothOn = isOn
  await end($sdkUtil.getRecentOpenDoorRecordFromDevice(device))
  await end($sdkUtil.getDeviceConfig(device, false, false))
  await end(getSimstatus(device))
  expect([...indicators(), ...toasts(), ...dialogs]).toEqual([])
})

test('reads and sets a device’s clock', async () => {
  const calls = vi.fn()
  simulatedDoors.onCall = calls
  expect((await end($sdkUtil.getDeviceConfig(device)))?.data.deviceDate).toMatch(/^2024-03-03 09:07:\d\d$/)
  await end($sdkUtil.syncDeviceTime(device))
  expect(calls).toHaveBeenLastCalledWith(
    'syncDeviceTime',
    device,
    expect.stringMatching(/^2024030309070\d07$/),
  )
})

test('the user sees two steps while a fingerprint is enrolled', async () => {
  const answer = await end($sdkUtil.deviceRegistFingerprint(device, { id: '7' }))
  expect(answer?.errorCode).toBe(0)
  expect(indicators()).toEqual(['正在连接中', '录入中'])
})

test('a device upgrade reports its progress and its result', async () => {
  const told: (number | undefined)[] = []
  await end(
    $sdkUtil.upgradeDevice(device, 'file', ({ errorCode, data }) => told.push(data?.progress ?? errorCode)),
  )
  expect(told).toEqual([0, 20, 40, 60, 80, 100, 0])
  simulatedDoors.reply('upgradeDevice', 2, -2)
  await end($sdkUtil.upgradeDevice(device, 'file', ({ errorCode }) => told.push(errorCode)))
  expect(told.slice(-2)).toEqual([2, -2])
  expect(toasts()).toEqual(['升级结束正在检测升级结果', '与设备断连'])
})

test('after a device’s network is set up, the user is told whether the device comes online', async () => {
  const online = [0, 0, 1]
  startServer().answer('', () => ({ code: 0, data: { onlineStatus: online.shift() ?? 0 } }))
  const wifi = { wifiName: 'Hestrel', wifiPwd: 'one', ipAddress: '192.0.2.10', port: '8081' }
  const joinWifi = (wifiPwd: string) =>
    end($sdkUtil.configCommunicationParams({ ...device, hardwarePlatform: 1 }, { ...wifi, wifiPwd }))

  await joinWifi('one')
  await vi.advanceTimersByTimeAsync(30_000)
  expect(toasts()).toEqual(['设备已联网'])

  await joinWifi('two')
  await vi.advanceTimersByTimeAsync(25_000)
  expect(feedback.loading).not.toBeNull()
  await end($sdkUtil.configCommunicationParams(device, wifi))
  await vi.advanceTimersByTimeAsync(59_000)
  expect(toasts()).toEqual(['设备已联网'])
  await vi.advanceTimersByTimeAsync(2_000)
  expect(toasts()).toEqual(['设备已联网', '联网失败，请检查参数'])

  const joinHost = () => end($sdkUtil.configHostWifi(device, wifi))
  await joinHost()
  await vi.advanceTimersByTimeAsync(30_000)
  await joinHost()
  await vi.advanceTimersByTimeAsync(59_000)
  expect(toasts()).toHaveLength(2)
  await vi.advanceTimersByTimeAsync(2_000)
  expect(toasts()).toHaveLength(3)

  expect(readStored('historyWifiList')).toEqual([
    { name: 'Hestrel', pwd: 'one', ipAddress: '192.0.2.10', port: '8081' },
  ])
  expect(readStored('historyServerIPList')).toEqual([{ ipAddress: '192.0.2.10', port: '8081' }])
})
