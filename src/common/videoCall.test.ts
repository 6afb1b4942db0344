import { beforeEach, expect, test, vi } from 'vitest'
import { encrypted } from '@/common/encryption'
import { setLocale } from '@/locale'
import { feedback } from '@/navigation/dialogs'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { startServer } from '@/test/server'
import { videoCall } from './videoCall'

await setLocale('zh-CN')
const calls: Record<string, unknown[]> = {}

beforeEach(() => {
  startServer('1001', { phone: '13800000001' })
  simulatedDoors.reset()
  simulatedDoors.delay = 0
  simulatedDoors.onCall = (method, ...args) => (calls[method] = args)
})

const noRoom = { userSig: undefined, appId: undefined, roomId: undefined }
const door = { devSn: '1700000002', doorName: '1栋大堂', ...noRoom }

test('a double tap calls the door station only once over the intercom', async () => {
  const told = (simulatedDoors.onCall = vi.fn())
  await Promise.all([videoCall(door), videoCall(door)])
  expect(told.mock.calls).toEqual([['callAccount', '1700000002', 2, '13800000001', '1栋大堂']])
})

test('the user calls a station through its video room and opens its door from there', async () => {
  const sent = vi.spyOn(globalThis, 'fetch')
  const room = { userSig: 'signature', appId: encrypted('1400000001'), roomId: 7, captureImage: 'a.jpg' }
  await videoCall({ ...door, ...room, intercomMode: 1, relayIndex: 2 })
  expect(calls.answerEnterRoom).toEqual([
    {
      usersig: 'signature',
      appid: '1400000001',
      rooid: 7,
      userid: '1001',
      devsn: '1700000002',
      callerid: '1栋大堂',
      callerpic: 'a.jpg',
    },
  ])
  await vi.waitFor(() => expect(calls.closeWaiting).toBeDefined())
  expect(sent.mock.calls.map(([address]) => String(address))).toEqual([
    expect.stringMatching(/openDoor\?relayIndex=2&devSn=1700000002&/),
  ])
  expect(calls.showToast).toEqual(['The door is open'])
})

test('a call through a video room without a valid id fails with a message', async () => {
  await videoCall({ ...door, intercomMode: 1 })
  expect(feedback.toast?.title).toBe('呼叫失败')
})
