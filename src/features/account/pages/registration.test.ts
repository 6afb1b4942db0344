import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openPage, registerPages, writeAddress, type PagePath } from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { store } from '@/platform/storage'
import { $getUserInfo } from '@/records'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import VerifyEmail from './VerifyEmail.vue'
import VerifyPhone from './VerifyPhone.vue'
import SetPassword from './SetPassword.vue'

let server: ReturnType<typeof startServer>

registerPages({
  '/sub-package/pages/mobile/mobile': async () => ({ default: VerifyPhone }),
  '/sub-package/pages/email/email': async () => ({ default: VerifyEmail }),
  '/sub-package/pages/setting-password/setting-password': async () => ({ default: SetPassword }),
})

async function open(address: string) {
  const app = await openAsPage({ render: () => null })
  await openPage(address as PagePath)
  await flushPromises()
  return app
}

beforeEach(() => {
  feedback.toast = null
  server = startServer()
})
afterEach(() => void vi.useRealTimers())

const registeredEmail = 'xiaoyu@hestrel.example'
const newEmail = 'new@hestrel.example'

test.each([
  ['1', '', '邮箱账号不能为空'],
  ['1', 'new@hestrel', '请输入正确的邮箱格式'],
  ['1', registeredEmail, '该邮箱已注册'],
  ['1', newEmail, '验证码已发送'],
  ['2', registeredEmail, '验证码已发送'],
  ['2', newEmail, '账号信息不存在'],
])('with emailType=%s, requesting a code for "%s" shows: %s', async (mode, email, message) => {
  const app = await open(`/sub-package/pages/email/email?emailType=${mode}`)
  await app.find('[name=email]').setValue(email)
  await app.find('.code-field button').trigger('click')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe(message))
  expect(server.asked.includes('/sms/app/getEmailVerifyCode')).toBe(message === '验证码已发送')
})

test.each([
  ['1', '1380000', '请输入正确格式手机号'],
  ['2', '13800000001', '验证码已发送'],
])('with mobileType=%s, requesting a code for "%s" shows: %s', async (mode, phone, message) => {
  const app = await open(`/sub-package/pages/mobile/mobile?mobileType=${mode}`)
  await app.find('[name=phone]').setValue(phone)
  await app.find('.code-field button').trigger('click')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe(message))
  expect(server.asked.includes('/sms/app/validate')).toBe(message === '验证码已发送')
})

test.each(['１２３４５６', '123 456', '【Hestrel】您的验证码是123456，5分钟内有效'])(
  'the code can be pasted as "%s"',
  async (text) => {
    const app = await open('/sub-package/pages/mobile/mobile?mobileType=1')
    const code = app.find<HTMLInputElement>('[name=code]')
    await code.setValue(text)
    expect(code.element.value).toBe('123456')
  },
)

test('the user can request another code after a minute, even if the phone slept meanwhile', async () => {
  const app = await open('/sub-package/pages/email/email?emailType=1')
  await app.find('[name=email]').setValue(newEmail)
  const button = app.find<HTMLButtonElement>('.code-field button')
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] })
  await button.trigger('click')
  await vi.waitFor(() => expect(button.text()).toBe('60s'))
  await vi.advanceTimersByTimeAsync(1000)
  expect(button.text()).toBe('59s')
  vi.setSystemTime(Date.now() + 40_000)
  await vi.advanceTimersByTimeAsync(1000)
  expect([button.text(), button.element.disabled]).toEqual(['18s', true])
  await vi.advanceTimersByTimeAsync(18_000)
  expect([button.text(), button.element.disabled]).toEqual(['重新发送', false])
})

test.each([
  ['Abc.123', 'Abc.123', '密码需8位以上，含大小写字母、数字和特殊字符（@$!%*?&.）'],
  ['Hestrel.123456789', 'Hestrel.123456789', '请输入6-16位密码'],
  ['Hestrel.9', 'Hestrel.8', '密码不一致'],
  ['Hestrel.9', 'Hestrel.9', '密码设置成功，请登录'],
])('submitting the new password "%s", repeated as "%s", shows: %s', async (password, again, message) => {
  server.state.codes[registeredEmail] = Date.now() + 60_000
  const param = { email: registeredEmail, verifyCode: '123456', type: '2' }
  const app = await open(writeAddress('/sub-package/pages/setting-password/setting-password', { param }))
  await app.find('[name=password]').setValue(password)
  await app.find('[name=password2]').setValue(again)
  await app.find('form').trigger('submit')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe(message))
  const isSet = server.state.people[0]!.password === password
  expect(isSet).toBe(message === '密码设置成功，请登录')
})

test('a registration replaces the record of the user who is signed in', async () => {
  const { id, phone } = server.state.people[0]!
  store('userInfo', { id, phone, accessToken: 'token' })
  const fresh = '13900000009'
  server.state.codes[fresh] = Date.now() + 60_000
  const param = { phone: fresh, verifyCode: '123456', type: '1' }
  const app = await open(writeAddress('/sub-package/pages/setting-password/setting-password', { param }))
  for (const name of ['password', 'password2']) await app.find(`[name=${name}]`).setValue('Hestrel.9')
  await app.find('form').trigger('submit')
  await vi.waitFor(() => expect($getUserInfo()).toEqual({ phone: fresh }))
})

test.each([
  ['a registration', '13900000009', '1', '/register', '注册成功，请登录'],
  ['a new password', '13800000001', '2', '/appForgetPassword', '密码设置成功，请登录'],
])('the page confirms %s even if the server’s answer is lost', async (_, phone, type, path, message) => {
  const param = { phone, verifyCode: '123456', type }
  server.state.codes[param.phone] = Date.now() + 60_000
  server.lose(path)
  const app = await open(writeAddress('/sub-package/pages/setting-password/setting-password', { param }))
  for (const name of ['password', 'password2']) await app.find(`[name=${name}]`).setValue('Hestrel.9')
  await app.find('form').trigger('submit')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe(message))
})
