import { flushPromises } from '@vue/test-utils'
import { defineComponent, h, ref } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { $chooseImages, type ChosenPicture } from '@/common/images'
import { dialogs } from '@/navigation/dialogs'
import { openAsPage } from '@/test/page'
import PhotoField from './PhotoField.vue'

vi.mock('@/common/images', () => ({ $chooseImages: vi.fn<typeof $chooseImages>() }))

const photos = ref<ChosenPicture[]>([])
const names = () => photos.value.map(({ imageBase64 }) => imageBase64).join()
beforeEach(() => void (photos.value = []))

const show = (props = {}) =>
  openAsPage(
    defineComponent(
      () => () =>
        h(PhotoField, {
          ...props,
          modelValue: photos.value,
          'onUpdate:modelValue': (chosen) => void (photos.value = chosen),
        }),
    ),
  )

test('takes photos until it is full; a cancelled choice changes nothing', async () => {
  const page = await show({ max: 2 })
  for (const name of ['a', undefined, 'b']) {
    vi.mocked($chooseImages).mockResolvedValueOnce(name ? [{ imagePath: name, imageBase64: name }] : [])
    await page.get('li:last-child .photo').trigger('click')
    await flushPromises()
  }
  expect(names()).toBe('a,b')
  expect(page.findAll('.photo')).toHaveLength(2)
})

test('while photos are still being read, no others come for which there may be no room', async () => {
  vi.mocked($chooseImages)
    .mockClear()
    .mockReturnValueOnce(new Promise(() => {}))
  const page = await show({ max: 2 })
  for (const _ of [1, 2]) await page.get('li:last-child .photo').trigger('click')
  expect($chooseImages).toHaveBeenCalledOnce()
})

test.each([
  [undefined, 'a,b'],
  [0, 'b'],
])('asked whether the photo may go, the user answers %s', async (answer, left) => {
  photos.value = ['a', 'b'].map((name) => ({ imagePath: name, imageBase64: name }))
  const page = await show({ max: 2, asks: true })
  await page.get('.remove').trigger('click')
  dialogs[0]!.close(answer)
  await flushPromises()
  expect(names()).toBe(left)
})

test('a second tap on a cross spares the next photo, which has moved below it', async () => {
  photos.value = ['a', 'b'].map((name) => ({ imagePath: name, imageBase64: name }))
  const page = await show({ max: 2 })
  for (const _ of [1, 2]) await page.get('.remove').trigger('click', { isTrusted: true })
  expect(names()).toBe('b')
})
