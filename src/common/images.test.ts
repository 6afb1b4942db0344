import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs, feedback } from '@/navigation/dialogs'
import { askPicture, type PictureSource } from '@/platform/camera'
import { $chooseImage, $getImageSizeByBase64 } from './images'

const small = new Blob(['small'])
const kilobytes = (size: number) => new Blob([new Uint8Array(size * 1024)])

vi.mock('@/platform/camera', async (original) => ({
  ...(await original<object>()),
  askPicture: vi.fn<typeof askPicture>(),
}))
vi.mock('@/platform/pictures', () => ({
  shrinkPicture: async (picture: Blob) => (picture.size ? small : Promise.reject(new Error('unreadable'))),
  pictureSize: async () => ({}),
  withoutNotes: async (picture: Blob) => picture,
  dataAddress: async (picture: Blob) => `data:image/jpeg;base64,${picture === small ? 'SHRUNK' : 'WHOLE'}`,
}))

beforeEach(() => {
  dialogs.length = 0
  feedback.toast = null
})

async function choose(picture: Blob | undefined, options: Parameters<typeof $chooseImage>[0], place = 0) {
  vi.mocked(askPicture).mockResolvedValueOnce(picture)
  const chosen = $chooseImage(options)
  dialogs[0]?.close(place)
  return (await chosen)?.imageBase64
}

const both: PictureSource[] = ['album', 'camera']
test.each([
  { choice: 'a photo above 1 MB', size: 3072, sourceType: both, place: 0, is: 'SHRUNK' },
  { choice: 'a photo below 1 MB', size: 800, sourceType: both, place: 0, is: 'WHOLE' },
  { choice: 'a small picture, both sources offered', size: 10, sourceType: both, place: 1, is: 'SHRUNK' },
  {
    choice: 'a small picture, only album offered',
    size: 10,
    sourceType: ['album'] as const,
    place: 0,
    is: 'WHOLE',
  },
  {
    choice: 'a photo above 1 MB with a 40 KB limit',
    size: 2048,
    sourceType: ['camera'] as const,
    imageSize: 40,
    place: 0,
    is: 'SHRUNK',
  },
])('$choice is returned $is', async ({ size, sourceType, imageSize, place, is }) => {
  expect(await choose(kilobytes(size), { sourceType, imageSize }, place)).toBe(is)
  expect(feedback.loading).toBeNull()
})

test('the user sees an error after an unreadable picture, but not after cancelling', async () => {
  expect(await choose(undefined, {})).toBeUndefined()
  expect(feedback).toEqual({ toast: null, loading: null })
  expect(await choose(new Blob(), {}, 1)).toBeUndefined()
  expect(feedback).toMatchObject({ toast: { title: '图片压缩失败' }, loading: null })
})

test('the size of a Base64 text counts neither its prefix nor its padding', () => {
  expect($getImageSizeByBase64('data:image/png;base64,QUJDRA==')).toBe(4.5)
  expect($getImageSizeByBase64('QUJDRA==')).toBe(4.5)
})
