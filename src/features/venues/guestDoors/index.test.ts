import { beforeEach, expect, test, vi } from 'vitest'
import { end, runOn } from '@/test/phone'
import { feedback } from '@/navigation/dialogs'
import { doorReply, simulatedCentral } from '@/platform/simulatedCentral'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { readStored, removeStored } from '@/platform/storage'
import { wait } from '@/platform/wait'
import { login, oneKeyOpenDoor, openDoor, scanDevices } from '.'

const devKey = '00112233445566778899AABBCCDDEEFF'
const appEkey = `${'0'.repeat(54)}0305419896`
const frame = 'AC010501'
const near = { devSn: '1', ekey: frame }

const sent: number[][] = []
const say = (...replies: number[][]) => {
  doorReply.give = (bytes) => {
    sent.push([...bytes])
    return replies
  }
}

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2024, 2, 5, 9, 7, 3) })
  simulatedDoors.reset()
  simulatedDoors.near = { 1: -60, 2: -50 }
  removeStored('loginInfo')
  feedback.toast = null
  sent.length = 0
  say([0xc8])
  runOn('android', 'Android 11')
})

test('finds the doors in range, the nearest first', async () => {
  const { data } = await end(scanDevices())
  expect(data?.map(({ devSn, RSSI }) => [devSn, RSSI])).toEqual([
    ['2', -50],
    ['1', -60],
  ])
})

test('opens a door whose Bluetooth id has changed, with a frame in two pieces', async () => {
  const door = { ...near, deviceId: 'D9', appEkey, devKey, keyType: 2 }
  expect(await end(openDoor(door))).toEqual({ errCode: 0, errMsg: '开门成功' })
  expect(sent.map(({ length }) => length)).toEqual([23])
  expect(door.deviceId).toBe('D1')
})

test.each([
  ['fails if the door refuses', near, [[0x0c, 0x80]], 100],
  ['succeeds if the door’s reply follows an echo', near, [[0xac, 0x01], [0xc8]], 0],
  ['succeeds if the frame contains the same byte as the reply', { ...near, ekey: 'AC01C8' }, [[0xc8]], 0],
  ['fails if the door doesn’t reply', near, [], 15],
  ['fails without a frame or keys', { devSn: '1' }, [[0xc8]], 18],
  ['fails if the door is out of range', { ...near, devSn: '7' }, [[0xc8]], 17],
])('opening a door %s', async (_, door, replies, errCode) => {
  say(...replies)
  expect(await end(openDoor(door))).toMatchObject({ errCode })
})

test('opening a door fails at once if the connection is lost', async () => {
  doorReply.give = () => 'lost'
  const start = Date.now()
  expect(await end(openDoor(near))).toEqual({ errCode: 15, errMsg: '设备没响应' })
  expect(Date.now() - start).toBeLessThan(4000)
})

test('the phone doesn’t connect to the door again after an opening has timed out', async () => {
  const connect = vi.spyOn(simulatedCentral, 'connect').mockImplementation(async () => {
    await wait(10_000)
    throw new Error('Connection timeout.')
  })
  expect(await end(openDoor({ ...near, deviceId: 'D1' }))).toMatchObject({ errCode: 15 })
  connect.mockClear()
  await vi.advanceTimersByTimeAsync(5000)
  expect(connect).not.toHaveBeenCalled()
  connect.mockRestore()
})

test('the phone scans only once for a door that refuses several connections', async () => {
  const search = vi.spyOn(simulatedCentral, 'requestLEScan')
  const connect = vi.spyOn(simulatedCentral, 'connect')
  for (let refusals = 6; refusals--;) connect.mockRejectedValueOnce(new Error('Connection failed'))
  expect(await end(openDoor({ ...near, deviceId: '' }))).toMatchObject({ errCode: 0 })
  expect(search).toHaveBeenCalledTimes(1)
})

test('one tap opens the nearest of the given doors', async () => {
  const doors = [{ ...near, devSn: '3' }, near, { ...near, devSn: '2' }]
  expect(await end(oneKeyOpenDoor(doors))).toMatchObject({ errCode: 0 })
  expect(doors.map(({ devSn }) => devSn)).toEqual(['2', '1', '3'])
  expect(await end(oneKeyOpenDoor([{ ...near, devSn: '3' }]))).toMatchObject({ errCode: 103 })
  expect(await end(oneKeyOpenDoor([]))).toMatchObject({ errCode: 101 })
  expect(feedback.loading).toBeNull()
})

test('the app reports openings to the server only after the sign-in', async () => {
  const server = vi.fn(async (_address: string, _options: RequestInit) =>
    Response.json({ code: 0, data: { accessToken: 'token' } }),
  )
  vi.stubGlobal('fetch', server)
  await end(openDoor(near))
  expect(server).not.toHaveBeenCalled()

  await login('13800000001', 'https://door.example', 'id', 'secret')
  expect(readStored('loginInfo')).toEqual({
    baseUrl: 'https://door.example',
    appId: 'id',
    accessToken: 'token',
  })
  vi.setSystemTime(new Date(2024, 2, 5, 9, 7, 1))
  await end(openDoor({ ...near, deviceId: 'D1' }))
  const [address, { body }] = server.mock.lastCall!
  expect(address).toBe('https://door.example/appBluetoothSdk/addEventLog?accessToken=token')
  expect(JSON.parse(body as string)).toEqual([
    { devSn: '1', eventType: 19, terminalApplyType: 2, terminalOsType: 1, eventTime: '2024-3-5 9:7:1' },
  ])
})
