import { defineComponent, h } from 'vue'
import { expect, test } from 'vitest'
import { openAsPage } from '@/test/page'
import PictureRow from './PictureRow.vue'

test('a record without a photo shows the pictures that it has', async () => {
  const pictures = [undefined, null, ' ', '/a.jpg']
  const page = await openAsPage(defineComponent(() => () => h(PictureRow, { pictures })))
  expect(page.findAll('img').map((picture) => picture.attributes('src'))).toEqual(['/a.jpg'])
})
