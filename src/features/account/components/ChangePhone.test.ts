import { expect, test, vi } from 'vitest'
import { feedback } from '@/navigation/dialogs'
import { $editUserInfo } from '@/records'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import ChangeEmail from './ChangeEmail.vue'
import ChangePhone from './ChangePhone.vue'

test.each([
  ['phone number', ChangePhone, '13700000099', 'phone'],
  ['e-mail address', ChangeEmail, 'me@hestrel.example', 'email'],
] as const)(
  'the account gets another %s from nobody who has only found the phone',
  async (_, form, value, field) => {
    const server = startServer()
    const person = server.state.people[0]!
    person.accessToken = 'token'
    server.state.codes[value] = Date.now() + 60_000
    $editUserInfo({ id: person.id, phone: person.phone, accessToken: 'token' })
    const page = await openAsPage(form)
    await page.get(`[name=${field}]`).setValue(value)
    await page.findAll('input')[1]!.setValue('123456')

    await page.get('[type=password]').setValue('guessed')
    await page.get('form').trigger('submit')
    await vi.waitFor(() => expect(feedback.toast?.title).toBe('账号或密码错误'))
    expect(person[field]).not.toBe(value)

    await page.get('[type=password]').setValue('Hestrel.1')
    await page.get('form').trigger('submit')
    await vi.waitFor(() => expect(person[field]).toBe(value))
  },
)
