import { expect, test, vi } from 'vitest'
import PhotoField from '@/components/PhotoField.vue'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import WriteToSupport from './WriteToSupport.vue'

const photo = (name: string) => ({ imagePath: name, imageBase64: name })

test('a removed photo leaves its place empty until another fills it', async () => {
  const send = vi.fn(() => ({ code: 1 }))
  startServer('1001').answer('', send)
  const page = await openAsPage(WriteToSupport, { page: 'feedback' })
  await page.get('textarea').setValue('东门打不开')

  const field = page.getComponent(PhotoField)
  const photos = () => field.props('modelValue')
  await field.setValue(['a', 'b', 'c'].map(photo))
  await field.setValue(photos().slice(1))
  await field.setValue([...photos(), photo('d')])
  await field.setValue(photos().filter(({ imagePath }) => imagePath !== 'b'))

  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(send).toHaveBeenCalled())
  expect(send.mock.lastCall).toMatchObject([{ params: { contentPictureBase64: 'd||||c' } }])
})
