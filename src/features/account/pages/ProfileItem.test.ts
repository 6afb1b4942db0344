import { beforeEach, expect, test, vi } from 'vitest'
import { store } from '@/platform/storage'
import { $getUserInfo } from '@/records'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import ProfileItem from './ProfileItem.vue'

let server: ReturnType<typeof startServer>
beforeEach(() => void (server = startServer('1001', { phone: '13800000001' })))

test.each([false, true])('the sign-in page suggests a new phone number (answer lost: %s)', async (isLost) => {
  const phone = '13900000009'
  server.state.codes[phone] = Date.now() + 60_000
  if (isLost) server.lose('changeOrBindPhone')
  const app = await openAsPage(ProfileItem, { type: 'phone' })
  await app.find('[name=phone]').setValue(phone)
  await app.find('[name=code]').setValue('123456')
  await app.find('form').trigger('submit')
  await vi.waitFor(() => expect($getUserInfo()).toEqual({ phone }))
})

test('Enter after the code doesn’t use it up before the user has taken the photo', async () => {
  store('verifyStatus', 1)
  const app = await openAsPage(ProfileItem, { type: 'phone' })
  const enter = new KeyboardEvent('keypress', { key: 'Enter', bubbles: true, cancelable: true })
  app.get('[name=code]').element.dispatchEvent(enter)
  // Otherwise, the browser submits the form.
  expect(enter.defaultPrevented).toBe(true)
  expect(server.asked).not.toContain('/appUser/app/changeOrBindPhone')
})
