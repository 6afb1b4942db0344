import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs, feedback } from '@/navigation/dialogs'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { readStored, store } from '@/platform/storage'
import { $getUserInfo } from '@/records'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import CancelAccount from './CancelAccount.vue'

let server: ReturnType<typeof startServer>
const calls: string[] = []

beforeEach(() => {
  const phone = '13800000001'
  server = startServer('1001', { phone })
  server.state.codes[phone] = Date.now() + 60_000
  calls.length = 0
  simulatedDoors.onCall = (method) => calls.push(method)
})

async function cancel(password: string) {
  const app = await openAsPage(CancelAccount)
  await app.find('[name=code]').setValue('123456')
  await app.find('[name=password]').setValue(password)
  // The first dialog asks for the consent, the second one whether to delete the account.
  for (const title of ['账号注销', '提示']) {
    await app.find('form').trigger('submit')
    expect(dialogs[0]?.modal?.title).toBe(title)
    dialogs[0]!.close(0)
    await flushPromises()
  }
}

test.each([false, true])(
  'cancelling deletes the account and signs the user out (answer lost: %s)',
  async (isLost) => {
    if (isLost) server.lose('cancelAccount')
    store('lastUserId', '1001')
    await cancel('Hestrel.1')
    await vi.waitFor(() => expect($getUserInfo()).toBeUndefined())
    expect(readStored('lastUserId')).toBeUndefined()
    expect(readStored('deviceInfo')).toHaveProperty('uuid')
    // The landlord must still find them and their keys.
    expect(server.state.people.find(({ id }) => id === '1001')).toMatchObject({ password: '' })
    expect(calls).toContain('exitVPhoneServer')
  },
)

test.each([
  ['wrong', false, '登录密码错误'],
  ['Hestrel.1', true, '网络超时'],
])(
  'a failed cancellation keeps calls and messages on (password %s, offline: %s)',
  async (password, offline, message) => {
    server.offline = offline
    await cancel(password)
    await vi.waitFor(() => expect(feedback.toast?.title).toBe(message))
    expect($getUserInfo()?.accessToken).toBe('token')
    expect(calls).toContain('registerPushSDK')
    expect(calls).not.toContain('exitVPhoneServer')
  },
)
