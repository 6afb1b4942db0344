import { beforeEach, expect, test, vi } from 'vitest'
import { openAddressAndDropTaps } from '@/navigation'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { $editUserInfo, $getUserInfo, $removeUserInfo } from '@/records'
import { $sdkUtil } from '.'

vi.mock(import('@/navigation'), async (actual) => ({ ...(await actual()), openAddressAndDropTaps: vi.fn() }))

const pluginCalls: string[] = []

beforeEach(() => {
  $removeUserInfo()
  $editUserInfo('accessToken', 'token')
  pluginCalls.length = 0
  vi.mocked(openAddressAndDropTaps).mockClear()
  simulatedDoors.onCall = (method, ...args) => pluginCalls.push([method, ...args].join(' '))
})

// The second call must not add another listener.
await $sdkUtil.addPushListener()
await $sdkUtil.addPushListener()

const page = 'sub-package/pages/room/room?roomID=7&devName=东门'
const pageWithPhoto = `${page}&captureImage=https://hestrel.example/visitor.jpg`

test('the app ignores a push message without data', async () => {
  simulatedDoors.push(undefined as never)
  $sdkUtil.handlePushMsgListener(undefined)
  expect(pluginCalls).toEqual([])
})

test('a call for a user who has signed out opens nothing', () => {
  $removeUserInfo()
  $sdkUtil.handlePushMsgListener({ url: encodeURIComponent(page) })
  expect(openAddressAndDropTaps).not.toHaveBeenCalled()
})

test.each([
  ['while another user was signed in', 'token', 2],
  ['while nobody was signed in', '', 0],
])(
  'the next user who signs in gets the phone’s push token, even if it arrived %s',
  async (_, accessToken, calls) => {
    if (!accessToken) $removeUserInfo()
    simulatedDoors.push({ token: 't0', brands: 'Xiaomi' })
    await vi.waitFor(() => expect(pluginCalls).toHaveLength(calls))
    if (!accessToken) expect($getUserInfo()).toBeUndefined()
    $removeUserInfo()
    $editUserInfo('accessToken', 'next')
    await $sdkUtil.addPushListener()
    await vi.waitFor(() => expect(pluginCalls[calls]).toBe('setPushToken Xiaomi t0'))
    expect($getUserInfo()?.pushToken).toBe('t0')
  },
)

test.each([
  ['with a page opens the page', { url: encodeURIComponent(page) }, { opened: [page], pluginCalls: [] }],
  [
    'for a call with the visitor’s photo opens the page',
    { url: encodeURIComponent(pageWithPhoto) },
    { opened: [pageWithPhoto], pluginCalls: [] },
  ],
  [
    'with a web address goes to the intercom',
    { url: encodeURIComponent('https://hestrel.example/call') },
    { opened: [], pluginCalls: ['receivePushNotification'] },
  ],
  [
    'for a call goes to the intercom',
    { type: 'call' },
    { opened: [], pluginCalls: ['receivePushNotification'] },
  ],
  [
    'with a push token stores the token and passes it to the intercom',
    { token: 't1', brands: 'Xiaomi' },
    { opened: [], pluginCalls: ['setPushToken Xiaomi t1', 'receivePushNotification'], pushToken: 't1' },
  ],
  [
    'with an Apple token stores the token',
    { token: 't2', brands: 'iOS' },
    { opened: [], pluginCalls: ['receivePushNotification'], apnsToken: 't2' },
  ],
])('a push message %s', async (_, message, { opened, pluginCalls: expected, ...tokens }) => {
  simulatedDoors.push(message)
  const whole = expected.map((call) =>
    call === 'receivePushNotification' ? `${call} ${JSON.stringify(message)}` : call,
  )
  await vi.waitFor(() => expect(pluginCalls).toEqual(whole))
  expect(vi.mocked(openAddressAndDropTaps).mock.calls.flat()).toEqual(opened)
  expect($getUserInfo()).toEqual({ accessToken: 'token', ...tokens })
})
