import { expect, test, vi } from 'vitest'
import { setLocale } from '@/locale'
import { openPage, registerPages } from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { pages } from '../routes'
import VideoDoors from './VideoDoors.vue'

await setLocale('zh-CN')

test('while another door calls, a late refusal names the door that stays shut', async () => {
  const server = startServer('1001', { currentCommunity: { id: '201', name: '枫林小区' } })
  registerPages(pages)
  const page = await openAsPage(VideoDoors)
  const answer = server.hold('openDoor')
  // This door's device is offline.
  await vi.waitFor(() => page.find('[aria-label="开门 2栋大堂"]').trigger('click'))
  const ringing = { roomID: '7', createTime: Date.now(), devSn: '1700000002' }
  await openPage('/sub-package/pages/room/room', ringing)
  answer()
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('2栋大堂\n设备不在线'))
})
