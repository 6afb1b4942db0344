import { expect, test, vi } from 'vitest'
import PhotoField from '@/components/PhotoField.vue'
import { request, noAnswer } from '@/request'
import { openAsPage } from '@/test/page'
import WriteToSupport from './WriteToSupport.vue'

vi.mock('@/request', { spy: true })

const photo = (name: string) => ({ imagePath: name, imageBase64: name })

test('a removed photo leaves its place empty until another fills it', async () => {
  vi.mocked(request).mockResolvedValue({ code: noAnswer, msg: '', data: undefined })
  const page = await openAsPage(WriteToSupport, { page: 'feedback' })
  await page.get('textarea').setValue('东门打不开')

  const field = page.getComponent(PhotoField)
  const photos = () => field.props('modelValue')
  await field.setValue(['a', 'b', 'c'].map(photo))
  await field.setValue(photos().slice(1))
  await field.setValue([...photos(), photo('d')])
  await field.setValue(photos().filter(({ imagePath }) => imagePath !== 'b'))

  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(request).toHaveBeenCalled())
  expect(vi.mocked(request).mock.lastCall![1]).toMatchObject({ contentPictureBase64: 'd||||c' })
})
