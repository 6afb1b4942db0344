import { flushPromises, type VueWrapper } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { setLocale } from '@/locale'
import { feedback } from '@/navigation/dialogs'
import { $editAppInfo, $getUserInfo, $removeUserInfo } from '@/records'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import SignIn from './SignIn.vue'

const { operator } = vi.hoisted(() => ({
  operator: { signIn: vi.fn(), close: vi.fn(), isThere: false },
}))
vi.mock('@/platform/operatorSignIn', () => ({
  operatorSignIn: () => (operator.isThere ? operator : undefined),
}))

let server: ReturnType<typeof startServer>
let app: VueWrapper

async function open(language: string) {
  $editAppInfo('language', language)
  app = await openAsPage(SignIn)
}

async function submit(phone: string, password: string, agrees = true) {
  await app.find('[name=username]').setValue(phone)
  await app.find('[name=password]').setValue(password)
  if (agrees) await app.find('[type=checkbox]').setValue(true)
  await app.find('form').trigger('submit')
  await settled()
}

const settled = () =>
  vi.waitFor(() => expect(feedback.toast?.title ?? app.find('.second-code').text()).toBeTruthy())

beforeEach(() => {
  $removeUserInfo()
  feedback.toast = null
  server = startServer()
})

test.each([
  ['', 'Hestrel.1', true, '账号不能为空'],
  ['13800000001', '  ', true, '密码不能为空'],
  ['138000000011', 'Hestrel.1', true, '请输入正确手机号'],
  ['13800000001', 'Hestrel.1', false, '请先勾选同意后再登录'],
  ['13800000001', 'wrong', true, '账号或密码错误'],
  ['nobody@hestrel.example', 'Hestrel.1', true, '账号或密码错误'],
])('signing in as "%s" with "%s" (consent: %s) fails: %s', async (phone, password, agrees, message) => {
  await open('zh-CN')
  await submit(phone, password, agrees)
  expect(feedback.toast?.title).toBe(message)
  expect($getUserInfo()).toBeUndefined()
  expect((app.find('[name=username]').element as HTMLInputElement).value).toBe(phone)
})

test('a user signs in on an unfamiliar phone with a code from the property office', async () => {
  await open('zh-CN')
  await submit('13800000003', 'Hestrel.3')
  // Closing the dialog clears a wrong code.
  await app.find('[name=code]').setValue('000000')
  await app.find('.second-code footer button').trigger('click')
  await submit('13800000003', 'Hestrel.3')
  expect((app.find('[name=code]').element as HTMLInputElement).value).toBe('')
  for (const code of ['111111', '246810']) {
    await app.find('[name=code]').setValue(code)
    await app.find('.second-code form').trigger('submit')
    await vi.waitFor(() => expect(feedback.toast?.title).toBe(code === '246810' ? '登录成功' : '验证码错误'))
  }
  await flushPromises()
  expect($getUserInfo()?.accessToken).toBe(server.state.people[2]!.accessToken)
})

test.each(['xiaoyu@hestrel.example ', '+86 138 0000 0001'])(
  '"%s" signs in without consent in English',
  async (phone) => {
    await open('en-US')
    await submit(phone, 'Hestrel.1', false)
    expect($getUserInfo()?.phone).toBe('13800000001')
  },
)

test('users of traditional Chinese also sign in with a number from Hong Kong', async () => {
  server.state.people[0]!.phone = '91234567'
  await setLocale('zh-TW')
  await open('zh-CN')
  await submit('91234567', 'Hestrel.1')
  await setLocale('zh-CN')
  expect($getUserInfo()?.phone).toBe('91234567')
})

test.each([
  ['succeeds with a token', { accessToken: 'token', openId: 'id' }, '登录成功'],
  ['fails if the server refuses the token', { accessToken: '', openId: 'id' }, '一键登录失败'],
])('one-tap sign-in %s', async (_, token, message) => {
  operator.isThere = true
  operator.close.mockClear()
  operator.signIn.mockClear().mockResolvedValue(token)
  await open('zh-CN')
  await app.find('.ways button').trigger('click')
  await app.find('.ways button').trigger('click')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe(message))
  await flushPromises()
  expect(operator.signIn).toHaveBeenCalledTimes(1)
  expect(operator.close).toHaveBeenCalledTimes(1)
})
