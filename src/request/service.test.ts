import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as navigation from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { readStored, store } from '@/platform/storage'
import { $editAppInfo, $editUserInfo, $getUserInfo } from '@/records'
import { $req, ask, isOffline, noAnswer, notSignedIn, onSignInExpired, readMissed, surely } from './service'

const fetched = vi.fn<(address: string, init: RequestInit) => Promise<Response>>()
const restartAt = vi.spyOn(navigation, 'restartAt').mockResolvedValue(true)
const left = vi.fn()
onSignInExpired(left)

const answers = (body: unknown) =>
  fetched.mockImplementation(async () => new Response(typeof body === 'string' ? body : JSON.stringify(body)))
const sent = (at = 0) => {
  const [address, { headers, body }] = fetched.mock.calls[at]!
  return {
    address,
    headers: headers as Record<string, string>,
    fields: new URLSearchParams((body as string) ?? address.split('?')[1]),
  }
}
const toast = () => feedback.toast?.title

beforeEach(() => {
  vi.stubGlobal('fetch', fetched)
  store('userInfo', { accessToken: 'token-a', currentCommunity: { id: '201', companyId: '301' } })
  $editAppInfo('language', 'zh-CN')
  $editAppInfo('networkType', 'wifi')
  navigation.hideToast()
  navigation.$hideLoading()
})
afterEach(() => {
  vi.useRealTimers()
  fetched.mockReset()
  restartAt.mockClear()
  left.mockClear()
})

test('a request tells who asks, and leaves the caller’s record alone', async () => {
  answers({ code: 0, data: [1] })
  const data = { communityId: 5, empty: null, list: [1, 2], absent: undefined }
  expect(await ask('/sqDoor/app/openDoor', data, { method: 'post' })).toMatchObject({ code: 0, data: [1] })
  expect(data).toEqual({ communityId: 5, empty: null, list: [1, 2], absent: undefined })
  const { address, headers, fields } = sent()
  expect(address).toBe('/sqDoor/app/openDoor')
  expect(Object.fromEntries(fields)).toMatchObject({
    communityId: '5',
    empty: '',
    list: '1,2',
    accessToken: 'token-a',
    isForceLogin: 'true',
  })
  expect(fields.has('absent')).toBe(false)
  expect(headers).toMatchObject({
    language: 'zh_CN',
    communityId: '201',
    companyId: '301',
    deviceMac: '00:e0:81:e5:d0:b9',
  })
})

test('a server that the settings don’t name learns nothing of the user', async () => {
  answers({ code: 0 })
  await ask('https://elsewhere.example/decode', { text: 'http' })
  await ask('/search/app/find?next=http://x', { q: 1 })
  expect(sent().address).toBe('https://elsewhere.example/decode?text=http')
  expect(Object.keys(sent().headers)).toEqual(['content-type'])
  expect(sent(1).address).toMatch(/^\/search.*accessToken=token-a/)
})

test.each([
  [{ code: 5, msg: '房间不存在' }, { code: 5 }, '房间不存在'],
  [{ code: 5, message: '房间不存在' }, { code: 5 }, '房间不存在'],
  [{ code: 5, msg: null }, { code: 5, msg: '' }, '服务错误'],
  [{ status: 404 }, { code: -10000 }, '接口地址找不到'],
  ['<html>', { code: -10000 }, '服务错误'],
])('what is no success is told: %j', async (body, reply, told) => {
  answers(body)
  expect(await ask('/a/app/b')).toMatchObject(reply)
  expect(toast()).toBe(told)
  expect(feedback.loading).toBeNull()
})

test('a caller that handles refusals itself gets the words and no toast', async () => {
  for (const refusal of [
    { code: 5, msg: '余额不足' },
    { code: 5, message: '余额不足' },
    { code: '5', msg: '余额不足' },
  ]) {
    answers(refusal)
    expect(await ask('/a/app/b', {}, { hasCallback: true })).toMatchObject({ ...refusal, msg: '余额不足' })
  }
  fetched.mockRejectedValue(new TypeError('no connection'))
  $editAppInfo('networkType', 'none')
  expect(await ask('/a/app/b', {}, { hasCallback: true })).toMatchObject({
    code: noAnswer,
    msg: '网络已断开',
  })
  expect(toast()).toBeUndefined()
})

test('an expired sign-in ends at the sign-in page, once for all requests under way', async () => {
  answers({ code: 99999, message: '登录已过期' })
  const replies = await Promise.all([ask('/a/app/b'), ask('/a/app/c')])
  expect(replies.map(({ code }) => code)).toEqual([notSignedIn, notSignedIn])
  expect($getUserInfo()).toBeUndefined()
  expect(toast()).toBe('登录已过期')
  expect(restartAt).toHaveBeenCalledOnce()
  expect(left).toHaveBeenCalledOnce()
})

test('a request that says so expires without a word', async () => {
  answers({ code: 1028, msg: '登录已过期' })
  await ask('/a/app/b', { isForceLogin: false })
  expect($getUserInfo()).toBeUndefined()
  expect(left).toHaveBeenCalledOnce()
  expect(toast()).toBeUndefined()
  expect(restartAt).not.toHaveBeenCalled()
})

test('a quiet request that expires first leaves the message and the way to the sign-in page to a loud one', async () => {
  answers({ code: 1028, msg: '登录已过期' })
  await Promise.all([ask('/a/app/b', { isForceLogin: false }), ask('/a/app/c')])
  expect(toast()).toBe('登录已过期')
  expect(restartAt).toHaveBeenCalledOnce()
})

test('an answer to a page that is gone leaves the user at the sign-in form', async () => {
  store('userInfo', { phone: '13800000001' })
  answers({ code: 1028, msg: '登录已过期' })
  const closed = { path: '/pages/main/main' } as navigation.OpenPage
  const topPage = vi.spyOn(navigation, 'topPage').mockReturnValue(closed)
  await ask('/a/app/b')
  topPage.mockRestore()
  expect(restartAt).not.toHaveBeenCalled()
  expect(toast()).toBeUndefined()
})

test('a request with its own time limit ends its indicator, whoever hears of the failure', async () => {
  vi.useFakeTimers()
  fetched.mockReturnValue(new Promise(() => {}))
  const fail = vi.fn()
  $req.request({ url: '/a/app/b', timeout: 3000, fail })
  await vi.advanceTimersByTimeAsync(3000)
  expect(fail).toHaveBeenCalledOnce()
  expect(feedback.loading).toBeNull()
})

test.each([
  ['token-a', { code: 1028 }, 0],
  ['token-a', { code: 0, data: { name: 'first user' } }, 0],
  ['token-a', undefined, 0],
  ['', { code: 1028 }, 0],
  ['', { code: 0, data: { name: 'platform' } }, 1],
])('a late answer to an earlier user reaches nobody: “%s” %j', async (accessToken, body, times) => {
  store('userInfo', { accessToken })
  let arrive!: (response: Response | Promise<never>) => void
  fetched.mockReturnValue(new Promise((resolve) => (arrive = resolve)))
  const success = vi.fn()
  const ended = new Promise<void>((complete) => $req.request({ url: '/a/app/b', success, complete }))
  store('userInfo', { accessToken: 'token-b' })
  arrive(body ? new Response(JSON.stringify(body)) : Promise.reject(new TypeError('no connection')))
  await ended
  expect(success).toHaveBeenCalledTimes(times)
  expect(toast()).toBeUndefined()
  expect(readStored('userInfo')).toEqual({ accessToken: 'token-b' })
})

test.each([
  [{ hasCallback: true }, undefined],
  [{}, '网络超时'],
])('a time limit ends the request and the indicator: %j', async (options, told) => {
  vi.useFakeTimers()
  fetched.mockReturnValue(new Promise(() => {}))
  const complete = vi.fn()
  $req.request({ url: '/a/app/b', timeout: 3000, complete, ...options })
  expect(feedback.loading).not.toBeNull()
  await vi.advanceTimersByTimeAsync(3000)
  expect(complete).toHaveBeenCalledOnce()
  expect(feedback.loading).toBeNull()
  expect(toast()).toBe(told)
})

test('what got lost is read anew at its own page, once the phone stays online', async () => {
  const refresh = vi.spyOn(navigation, 'refreshTopPage').mockResolvedValue([])
  fetched.mockRejectedValue(new TypeError('no connection'))
  navigation.stack.push({ path: '/a' } as never)
  await ask('/a/app/b')
  vi.useFakeTimers()
  const comeBack = (next: 'none' | 'wifi') => {
    readMissed()
    $editAppInfo('networkType', next)
    vi.advanceTimersByTime(1000)
    return refresh.mock.calls.length
  }
  navigation.stack.push({ path: '/b' } as never)
  expect(comeBack('wifi')).toBe(0)
  navigation.stack.pop()
  expect([comeBack('none'), comeBack('wifi'), comeBack('wifi')]).toEqual([0, 1, 1])
  navigation.stack.pop()
})

test('whether something has arrived whose answer went with the connection is known when that is back', async () => {
  vi.useFakeTimers()
  const lost = Promise.resolve({ code: noAnswer, msg: '', data: undefined })
  const sent = surely(lost, async () => !isOffline())
  $editAppInfo('networkType', 'none')
  await vi.advanceTimersByTimeAsync(5000)
  $editAppInfo('networkType', 'wifi')
  await vi.advanceTimersByTimeAsync(1000)
  expect(await sent).toMatchObject({ code: 0 })
})

test('a list travels as JSON, files as a form with the fields beside them', async () => {
  answers({ code: 0 })
  const header = { 'content-type': 'application/json' }
  await ask('/accEventlog/app/add?accessToken=token-a', [{ event: 1 }], { method: 'POST', header })
  await ask(
    '/file/app/upload',
    { type: 2 },
    { files: [{ name: 'file', file: new Blob(['x']), fileName: 'a.jpg' }] },
  )
  expect(fetched.mock.calls[0]![1].body).toBe('[{"event":1}]')
  const { body, method, headers } = fetched.mock.calls[1]![1]
  expect(method).toBe('POST')
  expect(headers).not.toHaveProperty('content-type')
  expect(Object.fromEntries(body as FormData)).toMatchObject({
    type: '2',
    accessToken: 'token-a',
    file: expect.any(File),
  })
})

test('a request without a token is held back only when it asks for that', async () => {
  $editUserInfo('accessToken', '')
  answers({ code: 0 })
  $req.request({ url: '/a/app/b', isForceLogin: true })
  expect(fetched).not.toHaveBeenCalled()
  expect(restartAt).toHaveBeenCalledOnce()
  expect(await ask('/a/app/b')).toMatchObject({ code: 0 })
})
