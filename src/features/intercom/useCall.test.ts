import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { closePages, goBack, openPage, stack } from '@/navigation'
import type { RoomListener } from '@/platform/videoRoom'
import { openAsPage } from '@/test/page'
import CallRoom from './components/CallRoom.vue'
import GroupRoom from './components/GroupRoom.vue'
import { readCall } from './incomingCall'
import IncomingCall from './pages/IncomingCall.vue'

const service = vi.hoisted(() => ({
  listener: undefined as RoomListener | undefined,
  join: vi.fn(),
  leave: vi.fn(),
}))
vi.mock('@/platform/simulatedStation', () => ({
  default: async (pass: object, listener: RoomListener) => {
    service.listener = listener
    service.join(pass)
    return { send() {}, leave: service.leave }
  },
}))

// The camera and microphone, while they are on, each with the constraints that it was started with.
const running = new Set<MediaStreamConstraints>()
// Grants the app's request to use them.
let allow: () => void

beforeEach(() => {
  document.body.className = ''
  vi.useFakeTimers()
  vi.clearAllMocks()
  running.clear()
  const allowed = new Promise<void>((resolve) => (allow = resolve))
  vi.stubGlobal('MediaStream', vi.fn())
  vi.stubGlobal('navigator', {
    ...navigator,
    mediaDevices: {
      async getUserMedia(asked: MediaStreamConstraints) {
        const track = Object.assign(new EventTarget(), JSON.parse(JSON.stringify(asked)), {
          enabled: true,
          stop: () => running.delete(track),
        })
        await allowed
        if (asked.video && [...running].some(({ video }) => video)) throw new Error('in use')
        running.add(track)
        return { getTracks: () => [track] }
      },
    },
  })
  return () => vi.useRealTimers()
})

const pass = { roomID: 7, sdkAppID: 1, userID: 'me', userSig: 'signature' }
const openCall = async (given = pass) => {
  const call = { pass: given, sends: { video: true, audio: true } }
  const app = await openAsPage(defineComponent(() => () => h(CallRoom, { call })))
  await vi.advanceTimersByTimeAsync(0)
  return app
}

test.each([
  [
    'hanging up',
    async (app: Awaited<ReturnType<typeof openCall>>) => {
      // The second tap of a double tap on the button that started the call.
      await app.get('.hang-up').trigger('click')
      expect(running.size).toBe(2)
      await vi.advanceTimersByTimeAsync(700)
      await app.get('.hang-up').trigger('click')
      await vi.advanceTimersByTimeAsync(0)
      // Taps are ignored for a moment: another one would press a button below the call.
      expect(document.body.className).toBe('rests')
    },
  ],
  ['closing the page', () => closePages()],
  ['a step back from the only page', () => void (stack.shift(), goBack())],
])('%s leaves the room and switches camera and microphone off', async (_, leave) => {
  const app = await openCall()
  allow()
  await vi.advanceTimersByTimeAsync(0)
  expect(running.size).toBe(2)
  await leave(app)
  await vi.advanceTimersByTimeAsync(0)
  expect(stack).toHaveLength(1)
  expect(running.size).toBe(0)
  expect(service.leave).toHaveBeenCalled()
  app.unmount()
})

test('what the user allows after leaving stays off', async () => {
  const app = await openCall()
  closePages()
  await vi.advanceTimersByTimeAsync(0)
  allow()
  await vi.advanceTimersByTimeAsync(0)
  expect(running.size).toBe(0)
  app.unmount()
})

async function tapWhilePhoneAsks(name: string) {
  const app = await openCall()
  service.listener!.userJoined('station')
  service.listener!.streamAdded('station', new MediaStream())
  await vi.advanceTimersByTimeAsync(0)
  await app
    .findAll('button')
    .find((button) => button.text() === name)!
    .trigger('click')
  allow()
  await vi.advanceTimersByTimeAsync(0)
  return app
}

test('a microphone that the user switches off while the phone still asks stays off', async () => {
  const app = await tapWhilePhoneAsks('麦克风已开')
  expect(app.text()).toContain('麦克风已关')
  expect(running.size).toBe(1)
  app.unmount()
})

test('a camera that the user turns while the phone still asks for the microphone runs, turned', async () => {
  const app = await tapWhilePhoneAsks('切换摄像头')
  expect([...running].find(({ video }) => video)).toMatchObject({ video: { facingMode: 'environment' } })
  app.unmount()
})

test('a microphone that the phone takes away shows as off, and comes back with a tap', async () => {
  const app = await tapWhilePhoneAsks('扬声器')
  const microphone = () => [...running].find(({ audio }) => audio) as MediaStreamTrack | undefined
  const lost = microphone()!
  lost.dispatchEvent(new Event('ended'))
  await vi.advanceTimersByTimeAsync(0)
  expect(app.text()).toContain('麦克风已关')
  await app.get('button.call-button').trigger('click')
  await vi.advanceTimersByTimeAsync(0)
  expect(app.text()).toContain('麦克风已开')
  expect(microphone()).toBeDefined()
  app.unmount()
})

test('answering another call ends the one that runs', async () => {
  const app = await openCall()
  allow()
  await vi.advanceTimersByTimeAsync(0)
  void openPage('/pages/to-link/to-link')
  await vi.advanceTimersByTimeAsync(10)
  expect(service.join).toHaveBeenCalledTimes(2)
  expect(service.leave).toHaveBeenCalledOnce()
  expect(running.size).toBe(2)
  expect(stack).toHaveLength(2)
  app.unmount()
})

test('a call that nobody joins ends after 20 seconds and closes its own page alone', async () => {
  const app = await openCall()
  await vi.advanceTimersByTimeAsync(19900)
  expect(service.leave).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(200)
  expect(service.leave).toHaveBeenCalled()
  void openPage('/pages/main/main')
  await vi.advanceTimersByTimeAsync(1600)
  expect(stack.map(({ path }) => path)).toEqual(['/pages/main/main', '/pages/main/main'])
  app.unmount()
})

test.each([
  ['the user hangs up', () => document.querySelector<HTMLElement>('.hang-up')!.click()],
  ['nobody has come back for 20 seconds', () => vi.advanceTimersByTimeAsync(200)],
])('a call that was joined goes on; once the other side has gone it ends when %s', async (_, leave) => {
  const app = await openCall()
  service.listener!.userJoined('station')
  service.listener!.streamAdded('station', new MediaStream())
  await vi.advanceTimersByTimeAsync(21000)
  expect(app.text()).toContain('扬声器')
  service.listener!.streamRemoved('station')
  service.listener!.userLeft('station')
  await vi.advanceTimersByTimeAsync(19900)
  expect(app.text()).toContain('等待接听中')
  expect(service.leave).not.toHaveBeenCalled()
  // The phone's clock is set back during the call.
  vi.setSystemTime(0)
  await leave()
  expect(service.leave).toHaveBeenCalled()
  app.unmount()
})

test.each([
  [900, '不希望其他人打扰', 1],
  [1000, '扬声器', 2],
])('somebody who joins %i ms after the station: %s', async (time, text, pagesLeft) => {
  const app = await openCall()
  service.listener!.userJoined('station')
  service.listener!.streamAdded('station', new MediaStream())
  await vi.advanceTimersByTimeAsync(time)
  service.listener!.userJoined('third')
  await vi.advanceTimersByTimeAsync(4400)
  expect(app.text()).toContain(text)
  await vi.advanceTimersByTimeAsync(200)
  expect(stack).toHaveLength(pagesLeft)
  app.unmount()
})

test('without a signature the call says that it failed, and still ends by itself', async () => {
  const app = await openCall({ ...pass, userSig: '' })
  expect(service.join).not.toHaveBeenCalled()
  expect(app.text()).toContain('呼叫失败')
  await vi.advanceTimersByTimeAsync(21600)
  expect(stack).toHaveLength(1)
  app.unmount()
})

test('among several, two quick turns of the camera lead back, and a silent microphone stays silent when its sound is set', async () => {
  const { group } = readCall({ template: 'grid', enableAgc: 'true' })
  const call = { pass, sends: { video: true, audio: true }, group: group! }
  const app = await openAsPage(defineComponent(() => () => h(GroupRoom, { call })))
  allow()
  await vi.advanceTimersByTimeAsync(0)
  const tap = (text: string) =>
    app
      .findAll('button, [role=button], [role=switch]')
      .find((button) => [button.text(), button.attributes('aria-label')].includes(text))!
      .trigger('click')
  await tap('设置')

  void tap('切换摄像头')
  void tap('切换摄像头')
  await vi.advanceTimersByTimeAsync(0)
  expect([...running].find(({ video }) => video)).toMatchObject({ video: { facingMode: 'user' } })

  await tap('启用麦克风')
  await tap('开启ANS')
  await vi.advanceTimersByTimeAsync(0)
  expect([...running].some(({ audio }) => audio)).toBe(false)
  await tap('启用麦克风')
  await vi.advanceTimersByTimeAsync(0)
  expect([...running].find(({ audio }) => audio)).toMatchObject({
    audio: { autoGainControl: true, noiseSuppression: true },
  })
  app.unmount()
})

test.each([
  ['names the user’s own', 1, 0, '开门 河畔科技园/1801室'],
  ['names none where they have none', 2, 0, '开门'],
  ['is there, too, while the server names no doors', 1, 500, '开门'],
])('whatever a call says of its door, the button %s', async (_, relayIndex, code, shown) => {
  const doors = [
    { devSn: '1700000002', doorName: '小区大门' },
    { devSn: '1700000004', doorName: '1801室', communityId: '202' },
  ]
  const room = { trtcRoomId: 7, trtcAppId: 1, trtcUserId: 'me', trtcSign: 'signature' }
  vi.stubGlobal('fetch', async (address: string) => {
    if (address.includes('getAllDoorRole')) return Response.json({ code, data: code ? undefined : doors })
    const isCommunity = address.includes('getByCommunityId')
    return Response.json({ code: 0, data: isCommunity ? { id: '202', name: '河畔科技园' } : room })
  })
  const message = { roomID: 7, createTime: Date.now(), devSn: '1700000004', devName: '小区大门', relayIndex }
  const app = await openAsPage(IncomingCall, message)
  await app.findAll('button').at(-1)!.trigger('click')
  await vi.advanceTimersByTimeAsync(100)
  service.listener!.userJoined('station')
  service.listener!.streamAdded('station', new MediaStream())
  await vi.advanceTimersByTimeAsync(0)
  expect(app.findAll('button').map((button) => button.text())).toContain(shown)
  app.unmount()
})

test('a stranger’s link to a call dated ahead silences none of the station’s later calls', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ code: 0, data: [] }))
  const call = (roomID: number, ahead = 0) => ({
    roomID,
    createTime: Date.now() + ahead,
    devSn: '1700000002',
  })
  const app = await openAsPage(IncomingCall, call(7, 365 * 24 * 3600_000))
  const rejects = app.findAll('button').find((button) => button.text() === '拒绝')
  await rejects!.trigger('click')
  await vi.advanceTimersByTimeAsync(60_000)
  await openPage('/pages/to-link/to-link', call(8))
  await vi.advanceTimersByTimeAsync(100)
  expect(app.text()).toContain('接听')
  app.unmount()
})

test('a stranger’s link that names the ringing station takes its call from nobody', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ code: 0, data: [] }))
  const devSn = '1700000002'
  const app = await openAsPage(IncomingCall, { roomID: 9, createTime: Date.now(), devSn })
  await openPage('/pages/to-link/to-link', { devSn })
  await vi.advanceTimersByTimeAsync(100)
  expect(app.text()).toContain('接听')
  expect(app.text()).not.toContain('通话已结束')
  app.unmount()
})
