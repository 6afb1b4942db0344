import { expect, test, vi } from 'vitest'
import { $editAppInfo } from '@/records'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { encrypt } from '../../../../../server/encryption'
import { visitStore } from '../../../../../server/visits'
import OpenDoorByInvitation from './OpenDoorByInvitation.vue'

test('a guest whose foreign phone number is invited opens the door', async () => {
  startServer()
  $editAppInfo('language', 'en')
  visitStore.visits.find(({ reviewStatus }) => reviewStatus === 1)!.phone = '+4915112345678'
  const link = `https://door.example/open?scene=${encrypt('1700000001')}`
  const app = await openAsPage(OpenDoorByInvitation, { q: encodeURIComponent(link) })
  await app.find('[type=tel]').setValue('+49 1511 2345678')
  await app.find('form').trigger('submit')
  await vi.waitFor(() => expect(app.find('.opening-status').text()).toBe('开门成功!'))
})
