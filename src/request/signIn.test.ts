import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { hideToast } from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { store } from '@/platform/storage'
import { $editAppInfo } from '@/records'
import { LoginAPI } from './signIn'

const server = vi.fn<typeof fetch>()
const fields = { phone: '13800000001', password: 'Hestrel.1', accessToken: 'of the caller' }

beforeEach(() => {
  vi.stubGlobal('fetch', server)
  store('userInfo', {})
  hideToast()
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test.each([0, 1, 1028, 10039])('the sign-in returns code %i and shows no message itself', async (code) => {
  const answer = { code, msg: '请重新登录', data: { accessToken: 'new token' } }
  server.mockImplementation(async () => Response.json(answer))
  const log = vi.spyOn(console, 'log')
  const signingIn = LoginAPI.login(fields)
  expect(feedback.loading?.mask).toBe(true)
  expect(await signingIn).toEqual(answer)
  expect(feedback).toMatchObject({ loading: null, toast: null })

  const sent = new URL(String(server.mock.lastCall![0]), 'http://app').searchParams
  expect(Object.fromEntries(sent)).toMatchObject({
    phone: fields.phone,
    password: fields.password,
    accessToken: '',
  })
  expect(log.mock.calls.join()).not.toMatch(/13800000001|Hestrel\.1|new token/)
})

test('without a connection, the sign-in returns nothing and shows the reason a moment later', async () => {
  vi.useFakeTimers()
  $editAppInfo('networkType', 'none')
  server.mockRejectedValue(new TypeError('Failed to fetch /appUser/app/login?password=Hestrel.1'))
  const log = vi.spyOn(console, 'log')
  expect(await LoginAPI.login(fields)).toBeUndefined()
  expect(feedback).toMatchObject({ loading: null, toast: null })
  vi.advanceTimersByTime(1500)
  expect(feedback.toast?.title).toBe('网络已断开')
  expect(log.mock.calls.join()).not.toContain('Hestrel.1')
})

test('the sign-in fails with a message if the server answers with an HTML page', async () => {
  server.mockImplementation(async () => new Response('<html>502</html>'))
  expect(await LoginAPI.login(fields)).toMatchObject({ code: -10000, msg: '服务错误' })
})
