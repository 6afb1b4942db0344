import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as navigation from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { readStored, store } from '@/platform/storage'
import { $editAppInfo, $editUserInfo, $getUserInfo } from '@/records'
import { $req, request, load, noAnswer, notSignedIn, onSignInExpired } from '.'

const fetched = vi.fn<(address: string, init: RequestInit) => Promise<Response>>()
const restartAt = vi.spyOn(navigation, 'restartAt').mockResolvedValue(true)
const onExpired = vi.fn()
onSignInExpired(onExpired)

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
  store('userInfo', {
    accessToken: 'token-a',
    currentCommunity: { id: '201', name: '枫林小区', companyId: '301' },
  })
  $editAppInfo('language', 'zh-CN')
  $editAppInfo('networkType', 'wifi')
  navigation.hideToast()
  navigation.$hideLoading()
})
afterEach(() => {
  vi.useRealTimers()
  fetched.mockReset()
  restartAt.mockClear()
  onExpired.mockClear()
})

test('a request carries the user’s token and community, and doesn’t change the caller’s data', async () => {
  answers({ code: 0, data: [1] })
  const data = { communityId: 5, empty: null, list: [1, 2], absent: undefined }
  expect(await request('/sqDoor/app/openDoor', data, { method: 'post' })).toMatchObject({
    code: 0,
    data: [1],
  })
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

test('a server that isn’t in the settings receives no user data', async () => {
  answers({ code: 0 })
  await request('https://elsewhere.example/decode', { text: 'http' })
  await request('/search/app/find?next=http://x', { q: 1 })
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
])('the user is told why a request failed: %j', async (body, reply, message) => {
  answers(body)
  expect(await request('/a/app/b')).toMatchObject(reply)
  expect(toast()).toBe(message)
  expect(feedback.loading).toBeNull()
})

test('a caller that handles failures itself gets the message, and the user sees no toast', async () => {
  for (const refusal of [
    { code: 5, msg: '余额不足' },
    { code: 5, message: '余额不足' },
    { code: '5', msg: '余额不足' },
  ]) {
    answers(refusal)
    expect(await request('/a/app/b', {}, { hasCallback: true })).toMatchObject({
      ...refusal,
      msg: '余额不足',
    })
  }
  fetched.mockRejectedValue(new TypeError('no connection'))
  $editAppInfo('networkType', 'none')
  expect(await request('/a/app/b', {}, { hasCallback: true })).toMatchObject({
    code: noAnswer,
    msg: '网络已断开',
  })
  expect(toast()).toBeUndefined()
})

test('an expired sign-in opens the sign-in page only once, even if several requests report it', async () => {
  answers({ code: 99999, message: '登录已过期' })
  const replies = await Promise.all([request('/a/app/b'), request('/a/app/c')])
  expect(replies.map(({ code }) => code)).toEqual([notSignedIn, notSignedIn])
  expect($getUserInfo()).toBeUndefined()
  expect(toast()).toBe('登录已过期')
  expect(restartAt).toHaveBeenCalledOnce()
  expect(onExpired).toHaveBeenCalledOnce()
})

test('a request with `isForceLogin: false` signs out an expired user without a message', async () => {
  answers({ code: 1028, msg: '登录已过期' })
  await request('/a/app/b', { isForceLogin: false })
  expect($getUserInfo()).toBeUndefined()
  expect(onExpired).toHaveBeenCalledOnce()
  expect(toast()).toBeUndefined()
  expect(restartAt).not.toHaveBeenCalled()
})

test('the sign-in page opens even if a request with `isForceLogin: false` has expired first', async () => {
  answers({ code: 1028, msg: '登录已过期' })
  await Promise.all([request('/a/app/b', { isForceLogin: false }), request('/a/app/c')])
  expect(toast()).toBe('登录已过期')
  expect(restartAt).toHaveBeenCalledOnce()
})

test.each([
  ['gets what anybody may ask', { isForceLogin: false }, 0],
  ['doesn’t get the user’s doors or pass', {}, notSignedIn],
])('if the sign-in ends meanwhile, a page that needs no account %s', async (_, data, code) => {
  navigation.stack.push({ path: '/a', route: { isPublic: true } } as never)
  answers({ code: 0, data: 'answer' })
  const sending = request('/a/b', data)
  store('userInfo', undefined)
  expect(await sending).toMatchObject({ code })
  navigation.stack.pop()
})

test('an expired sign-in doesn’t reopen the sign-in page if the requesting page has closed', async () => {
  store('userInfo', { phone: '13800000001' })
  answers({ code: 1028, msg: '登录已过期' })
  const closed = { path: '/pages/main/main' } as navigation.OpenPage
  const currentPage = vi.spyOn(navigation, 'currentPage').mockReturnValue(closed)
  await request('/a/app/b')
  currentPage.mockRestore()
  expect(restartAt).not.toHaveBeenCalled()
  expect(toast()).toBeUndefined()
})

test.each([
  [{ code: 5, msg: '房间不存在' }, [['success'], ['complete', '房间不存在']]],
  [{ code: 1028, msg: '登录已过期' }, [['complete', '登录已过期']]],
  ['<html>', [['success'], ['complete']]],
])('a message appears after `success`, and `complete` runs last: %j', async (body, expected) => {
  answers(body)
  const calls: string[][] = []
  const note = (name: string) => () => void calls.push([name, toast() ?? []].flat())
  $req.request({ url: '/a/app/b', success: note('success'), fail: note('fail'), complete: note('complete') })
  await vi.waitFor(() => expect(calls).toEqual(expected))
})

test('a page that is pulled down settles one second after the answer', async () => {
  const page = { path: '/a', route: {}, refreshing: true }
  navigation.stack.push(page as never)
  answers({ code: 0 })
  vi.useFakeTimers()
  $req.request({ url: '/a/app/b' })
  await vi.advanceTimersByTimeAsync(999)
  expect(page.refreshing).toBe(true)
  await vi.advanceTimersByTimeAsync(1)
  expect(page.refreshing).toBe(false)
  navigation.stack.pop()
})

test('a page that loads its own data shows no loading indicator above it', async () => {
  answers({ code: 0 })
  const loading = load('/a/app/b')
  expect(feedback.loading).toBeNull()
  await loading
})

test('the loading indicator ends after a time-out that the caller handles itself', async () => {
  vi.useFakeTimers()
  fetched.mockReturnValue(new Promise(() => {}))
  const fail = vi.fn()
  $req.request({ url: '/a/app/b', timeout: 3000, fail })
  await vi.advanceTimersByTimeAsync(3000)
  expect(fail).toHaveBeenCalledOnce()
  expect(feedback).toMatchObject({ loading: null, toast: null })
})

test.each([
  ['token-a', { code: 1028 }, 0],
  ['token-a', { code: 0, data: { name: 'first user' } }, 0],
  ['token-a', undefined, 0],
  ['', { code: 1028 }, 0],
  ['', { code: 0, data: { name: 'platform' } }, 1],
])('a late answer to “%s” (%j) reaches the next user %i times', async (accessToken, body, times) => {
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
])(
  'a time-out ends the request and the loading indicator: options %j, toast %s',
  async (options, message) => {
    vi.useFakeTimers()
    fetched.mockReturnValue(new Promise(() => {}))
    const complete = vi.fn()
    $req.request({ url: '/a/app/b', timeout: 3000, complete, ...options })
    expect(feedback.loading).not.toBeNull()
    await vi.advanceTimersByTimeAsync(3000)
    expect(complete).toHaveBeenCalledOnce()
    expect(feedback.loading).toBeNull()
    expect(toast()).toBe(message)
  },
)

test('a request sends a list as JSON, and files as a form together with the other fields', async () => {
  answers({ code: 0 })
  const header = { 'content-type': 'application/json' }
  await request('/accEventlog/app/add?accessToken=token-a', [{ event: 1 }], { method: 'POST', header })
  await request(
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

test('a request without a token is sent unless it requires a sign-in', async () => {
  $editUserInfo('accessToken', '')
  answers({ code: 0 })
  const complete = vi.fn()
  $req.request({ url: '/a/app/b', isForceLogin: true, complete })
  expect(fetched).not.toHaveBeenCalled()
  expect(restartAt).toHaveBeenCalledOnce()
  expect(await request('/a/app/b')).toMatchObject({ code: 0 })
  expect(complete).not.toHaveBeenCalled()
})
