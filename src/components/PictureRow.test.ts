import { defineComponent, h, nextTick, ref } from 'vue'
import { expect, test } from 'vitest'
import { openAsPage } from '@/test/page'
import PictureRow from './PictureRow.vue'

test('a record shows its pictures and skips empty addresses', async () => {
  const pictures = [undefined, null, ' ', '/a.jpg']
  const page = await openAsPage(defineComponent(() => () => h(PictureRow, { pictures })))
  expect(page.findAll('img').map((picture) => picture.attributes('src'))).toEqual(['/a.jpg'])
})

test('an enlarged picture stays the same when its row changes to another record', async () => {
  const pictures = ref('/first.jpg')
  const page = await openAsPage(defineComponent(() => () => h(PictureRow, { pictures: pictures.value })))
  await page.find('.picture-row button').trigger('click')
  pictures.value = '/second.jpg'
  await nextTick()
  expect(page.findComponent({ name: 'van-image-preview' }).props('images')).toEqual(['/first.jpg'])
})
