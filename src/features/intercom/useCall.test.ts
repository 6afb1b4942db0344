import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { closePages, goBack, openPage, stack } from '@/navigation'
import type { RoomListener } from '@/platform/videoRoom'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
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
  const call = { pass: given, sentMedia: { video: true, audio: true } }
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
  ['going back from the only page', () => void (stack.shift(), goBack())],
])('%s ends the call and switches camera and microphone off', async (_, leave) => {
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

test('camera and microphone stay off if the user allows them after leaving the call', async () => {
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

test('a microphone that the user switches off while the phone asks for permission stays off', async () => {
  const app = await tapWhilePhoneAsks('麦克风已开')
  expect(app.text()).toContain('麦克风已关')
  expect(running.size).toBe(1)
  app.unmount()
})

test('the rear camera starts if the user switches cameras while the phone asks for permission', async () => {
  const app = await tapWhilePhoneAsks('切换摄像头')
  expect([...running].find(({ video }) => video)).toMatchObject({ video: { facingMode: 'environment' } })
  app.unmount()
})

test('a microphone that the phone has stopped shows as off, and a tap switches it on again', async () => {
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

test('answering another call ends the current one', async () => {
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

test('a call that nobody joins ends after 20 seconds and closes only its own page', async () => {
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
  ['nobody returns within 20 seconds', () => vi.advanceTimersByTimeAsync(200)],
])('after the other side has left, the call ends when %s', async (_, leave) => {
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
])('if a third person joins %i ms after the station, the page shows “%s”', async (time, text, pagesLeft) => {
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

test('a call without a signature shows that it failed, and ends automatically', async () => {
  const app = await openCall({ ...pass, userSig: '' })
  expect(service.join).not.toHaveBeenCalled()
  expect(app.text()).toContain('呼叫失败')
  await vi.advanceTimersByTimeAsync(21600)
  expect(stack).toHaveLength(1)
  app.unmount()
})

test('in a group call, two quick camera switches cancel out, and sound settings don’t unmute the user', async () => {
  const { groupMedia } = readCall({ template: 'grid', enableAgc: 'true' })
  const call = { pass, sentMedia: { video: true, audio: true }, groupMedia }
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
  ['names the door as in the user’s own list, not as in the message', 1, true, '开门 河畔科技园/A座闸机'],
  ['names no door that isn’t in the user’s own list', 2, true, '开门'],
  ['shows without a name if the user’s list fails to load', 1, false, '开门'],
])('during a call, the door button %s', async (_, relayIndex, isListed, shown) => {
  const server = startServer('1001')
  if (!isListed) server.refuse('getAllDoorRole')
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

test('a link to a call with a future time doesn’t silence the station’s later calls', async () => {
  startServer('1001')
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

test('a link that names the ringing station doesn’t close its call', async () => {
  startServer('1001')
  const devSn = '1700000002'
  const app = await openAsPage(IncomingCall, { roomID: 9, createTime: Date.now(), devSn })
  await openPage('/pages/to-link/to-link', { devSn })
  await vi.advanceTimersByTimeAsync(100)
  expect(app.text()).toContain('接听')
  expect(app.text()).not.toContain('通话已结束')
  app.unmount()
})
