import { beforeEach, expect, test, vi } from 'vitest'
import { setLocale } from '@/locale'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { $editUserInfo, $removeUserInfo } from '@/records'
import { startServer } from '@/test/server'
import {
  getDataByVirtualSn,
  openPublicDoor,
  saveOpenDoor,
  scannedDoor,
  encryptedSerialInLink,
} from './publicDoor'

const phone = vi.hoisted(() => ({ isBrowser: false }))
vi.mock(import('@/platform/makerPlugins'), async (actual) => ({
  ...(await actual()),
  get hasMakerPlugins() {
    return !phone.isBrowser
  },
}))

await setLocale('zh-CN')

beforeEach(() => {
  simulatedDoors.reset()
  simulatedDoors.delay = 0
  $removeUserInfo()
})

const far = '1700000009'
const tooFar = '设备距离太远，请靠近设备后重试'
const opened = { code: 0, msg: '开门成功' }
const failed = (msg: string) => ({ code: expect.any(Number), msg })

interface Door {
  /** The server's answer to a remote opening. */
  code?: number
  devSn?: string
  isSupportNetwork?: number
  isOffline?: boolean
  bluetoothOn?: boolean
  isBrowser?: boolean
}

test.each<[string, Door, typeof opened, bluetoothOpenings: number]>([
  ['opens through the server', {}, opened, 0],
  ['opens as soon as the server reaches it', { code: 11001 }, { code: 11001, msg: '夜间不开放' }, 0],
  ['opens over Bluetooth when the server can’t reach it', { code: 1 }, opened, 1],
  ['stays shut when neither server nor phone can reach it', { code: 1, devSn: far }, failed(tooFar), 1],
  ['stays shut when the server refuses the user', { code: 10002 }, failed('夜间不开放'), 0],
  ['stays shut for the server’s reason in a browser', { code: 1, isBrowser: true }, failed('夜间不开放'), 0],
  ['stays shut when the phone is offline', { isOffline: true }, failed('网络异常'), 0],
  ['without a network opens over Bluetooth', { isSupportNetwork: undefined }, opened, 1],
  ['stays shut when Bluetooth is off', { isSupportNetwork: 0, bluetoothOn: false }, failed('请打开蓝牙'), 0],
])('a public door %s', async (_, door, outcome, bluetoothOpenings) => {
  const {
    code,
    devSn = '1700000001',
    isOffline = false,
    bluetoothOn = true,
    isBrowser = false,
    ...fields
  } = door
  const server = startServer()
  server.offline = isOffline
  server.state.doorCodes = [
    { virtualSn: '1', devSn, refusal: code ? { code, msg: '夜间不开放' } : undefined },
  ]
  simulatedDoors.bluetoothOn = bluetoothOn
  phone.isBrowser = isBrowser
  let tries = 0
  simulatedDoors.onCall = (method) => method === 'blueToothOpenDoor' && tries++

  const record = { devSn, doorName: '东门', isSupportNetwork: 1, ...fields }
  expect(await openPublicDoor(record, '0201')).toEqual(outcome)
  expect(tries).toBe(bluetoothOpenings)
})

test('a user whose sign-in has expired is treated as a stranger, not refused', async () => {
  $editUserInfo('accessToken', 'old')
  const server = startServer()
  server.answer('', { code: 0, data: { devSn: '1700000001', userType: '0202' } })
  server.answer('accessToken=old', { code: 1028, msg: '登录已过期' })
  expect(await getDataByVirtualSn('8800000001')).toMatchObject({ code: 0 })
  expect(scannedDoor()).toMatchObject({ virtualSn: '8800000001', devSn: '1700000001', userType: '0000' })
})

test('a visitor sees that the door is open even if the server sends no message', async () => {
  startServer().answer('', { code: 0 })
  expect(await saveOpenDoor('door', '13700000001')).toEqual(opened)
})

test('the app reads the door’s serial from a visitor’s link, whether or not it is URL-encoded', () => {
  const serial = 'jQ+nfuqYVASndoGL8JFcaQ=='
  const link = `https://door.example/open?a=1&scene=${serial}`
  const halfEncoded = `https://door.example/open?scene=${encodeURIComponent(serial)}`
  expect([link, encodeURIComponent(link), halfEncoded].map(encryptedSerialInLink)).toEqual([
    serial,
    serial,
    serial,
  ])
  expect([undefined, 'https://door.example/100%'].map(encryptedSerialInLink)).toEqual(['', ''])
})

test('scanning a refused code clears the door that was scanned before', async () => {
  startServer()
  await getDataByVirtualSn('8800000001')
  expect(scannedDoor()).toHaveProperty('appEkey')
  expect(await getDataByVirtualSn('8800000003')).toMatchObject({ code: 10400, msg: '该门码尚未激活' })
  expect(scannedDoor()).toEqual({ virtualSn: '8800000003' })
})
