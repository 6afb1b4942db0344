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

test('the user can add photos up to the limit, and a cancelled choice adds none', async () => {
  const page = await show({ max: 2 })
  for (const name of ['a', undefined, 'b']) {
    vi.mocked($chooseImages).mockResolvedValueOnce(name ? [{ imagePath: name, imageBase64: name }] : [])
    await page.get('li:last-child .photo').trigger('click')
    await flushPromises()
  }
  expect(names()).toBe('a,b')
  expect(page.findAll('.photo')).toHaveLength(2)
})

test('the user can’t add photos while others are still being read', async () => {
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
])('the answer %s to the question about removing a photo leaves the photos %s', async (answer, left) => {
  photos.value = ['a', 'b'].map((name) => ({ imagePath: name, imageBase64: name }))
  const page = await show({ max: 2, confirmRemoval: true })
  await page.get('.remove').trigger('click')
  dialogs[0]!.close(answer)
  await flushPromises()
  expect(names()).toBe(left)
})

test('a double tap on a photo’s cross removes only that photo', async () => {
  photos.value = ['a', 'b'].map((name) => ({ imagePath: name, imageBase64: name }))
  const page = await show({ max: 2 })
  for (const _ of [1, 2]) await page.get('.remove').trigger('click', { isTrusted: true })
  expect(names()).toBe('b')
})
