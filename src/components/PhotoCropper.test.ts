import { flushPromises } from '@vue/test-utils'
import { defineComponent, h, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import * as images from '@/common/images'
import { goBack } from '@/navigation'
import { openAsPage } from '@/test/page'
import FacePhoto from './FacePhoto.vue'
import PhotoCropper from './PhotoCropper.vue'
import { useSubmit } from './useSubmit'

const Cropper = defineComponent({ emits: ['change'], render: () => h('canvas') })
vi.mock('vue-advanced-cropper', () => ({ Cropper }))

const cropper = ref<InstanceType<typeof PhotoCropper>>()

test('the user can’t submit the previous photo while the next one is loading or unreadable', async () => {
  const page = await openAsPage(() => h(PhotoCropper, { ref: cropper, width: 3, height: 4 }))
  const isReadable = vi.spyOn(images, '$getImageInfo').mockResolvedValue({ width: 9, height: 9, size: 9 })
  vi.spyOn(images, '$appChooseImage').mockResolvedValue({ source: 'album', picture: new Blob(['photo']) })
  const confirm = () => page.get('footer button:last-child')

  const first = cropper.value!.choose()
  await vi.waitFor(() => page.getComponent(Cropper))
  page
    .getComponent(Cropper)
    .vm.$emit('change', { canvas: { toDataURL: () => 'data:image/jpeg;base64,Zmlyc3Q=' } })
  await flushPromises()
  await confirm().trigger('click')
  expect(await first).toMatchObject({ imageBase64: 'Zmlyc3Q=' })

  const second = cropper.value!.choose()
  await vi.waitFor(confirm)
  expect(confirm().attributes()).toHaveProperty('disabled')
  await page.get('footer button').trigger('click')
  expect(await second).toBe(false)

  isReadable.mockResolvedValue(undefined)
  expect(await cropper.value!.choose()).toBe(false)
})

test('a form that waits for a photo isn’t sent if the user goes back from cropping it', async () => {
  const send = vi.fn(async () => undefined)
  let form: ReturnType<typeof useSubmit>
  const page = await openAsPage(
    defineComponent(() => {
      form = useSubmit({ send })
      return () => h(FacePhoto, { modelValue: '' })
    }),
  )
  vi.spyOn(images, '$getImageInfo').mockResolvedValue({ width: 9, height: 9, size: 9 })
  vi.spyOn(images, '$appChooseImage').mockResolvedValue({ source: 'album', picture: new Blob(['photo']) })
  await page.get('.face-photo').trigger('click')
  const sending = form!.submit()
  await vi.waitFor(() => page.get('.photo-cropper'))
  goBack()
  await sending
  expect(send).not.toHaveBeenCalled()
})
