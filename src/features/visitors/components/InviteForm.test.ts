import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import type { ChosenPicture } from '@/common/images'
import { store } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { kept } from '../../../../server/visits'
import InviteForm from './InviteForm.vue'

let finishPhoto: (photo: ChosenPicture) => void
vi.mock('@/common/images', async (load) => ({
  ...(await load<object>()),
  $chooseImage: () => new Promise((resolve) => (finishPhoto = resolve)),
}))

test('a photo that is still being read when the invitation is sent goes along', async () => {
  startServer().state.people[0]!.accessToken = 'token'
  store('userInfo', { accessToken: 'token', currentCommunity: { id: '201' } })
  store('homeInfo', { visFieldCtrlDto: { certNo: '0' } })
  const place = { name: '1栋/1801', communityId: '201', roomId: '501' }
  const app = await openAsPage({ render: () => h(InviteForm, { place }) })
  await app.find('[aria-label="上传照片"]').trigger('click')
  await app.find('form').trigger('submit')
  const before = kept.visits.length
  finishPhoto({ imagePath: 'blob:photo', imageBase64: 'data:image/png;base64,AAAA' })
  await vi.waitFor(() => expect(kept.visits.length).toBe(before + 1))
  expect(kept.visits[0]!.faceImage).not.toBe('')
})
