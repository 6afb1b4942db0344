import { defineComponent, h } from 'vue'
import { expect, test, vi } from 'vitest'
import { openAsPage } from '@/test/page'
import PicturePreview from './PicturePreview.vue'

test('the preview shows its pictures even if it is created already open', async () => {
  const pictures = ['/a.jpg', '/b.jpg']
  const page = await openAsPage(defineComponent(() => () => h(PicturePreview, { open: true, pictures })))
  await vi.waitFor(() => expect(page.findAll('.van-image-preview img')).not.toHaveLength(0))
})
