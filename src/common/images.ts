// Photos on their way to the server: taken or picked, small enough for a form field, as Base64 text. A picture
// that can't be read ends the step with nothing, and the user has been told.
import { $t } from '@/locale'
import { $showLoading, $showToast, showActionSheet, whileLoading } from '@/navigation'
import { askPicture, askPictures, PictureRefused, type PictureSource } from '@/platform/camera'
import { $showErrorLog } from '@/platform/log'
import { dataAddress, pictureSize, readPicture, shrinkPicture, withoutNotes } from '@/platform/pictures'
import { $showViewDesc, offerSettings, permissionKinds } from './phonePermission'

/** A picture, or an address that an `<img>` can show. */
export type Picture = Blob | string

export interface ChosenPicture {
  /** Shows the picture in an `<img>`. */
  imagePath: string
  /** Without the prefix of a "data:" address. */
  imageBase64: string
}

const smallEnough = 40 * 1024
/** Of several photos, which show things rather than a face, the details count. */
const clearEnough = 300 * 1024
const megabyte = 1024 * 1024

const file = (picture: Picture) => (typeof picture === 'string' ? readPicture(picture) : picture)
const withoutPrefix = (text: string) => text.replace(/^.*base64,/, '')

async function orTell<Result>(step: () => Promise<Result>): Promise<Result | undefined> {
  try {
    return await step()
  } catch (error) {
    $showErrorLog('picture', String(error))
    if (error instanceof PictureRefused) void offerSettings()
    else $showToast($t('image_compress_fail', '图片压缩失败'))
  }
}

/** Its size in bytes and, upright, in pixels. */
export const $getImageInfo = (picture: Picture) =>
  orTell(async () => {
    const copy = await file(picture)
    return { ...(await pictureSize(copy)), size: copy.size }
  })

/** The address of the picture as it is, which others may see: it doesn't say where it was taken. */
const wholeImage = (picture: Blob) =>
  orTell(async () => {
    await pictureSize(picture)
    return dataAddress(await withoutNotes(picture))
  })

/** The address of a copy of at most 40 KB, or `limit` bytes, at most half as wide as the picture. */
export const $compressImage = (picture: Picture, limit = smallEnough) =>
  orTell(async () => dataAddress(await shrinkPicture(await file(picture), limit)))

export const $getImageBase64 = (picture: Picture) =>
  orTell(async () => withoutPrefix(await dataAddress(await file(picture))))

/** About how many bytes the Base64 text holds. */
export const $getImageSizeByBase64 = (text: string) => withoutPrefix(text).split('=')[0]!.length * 0.75

async function askFrom(source: PictureSource, permission: 'camera' | 'photoLibrary' = 'camera') {
  const { title, text } = permissionKinds[permission]
  $showViewDesc(title, text)
  const picture = await orTell(() => askPicture(source))
  return picture && { source, picture }
}

async function chooseSource(cameraOnly = false) {
  const sources: PictureSource[] = cameraOnly ? ['camera'] : ['camera', 'album']
  const names = { camera: $t('camera', '拍照'), album: $t('gallery', '从手机相册选择') }
  const choice = await showActionSheet({ items: sources.map((source) => names[source]) })
  return choice === undefined ? undefined : sources[choice]
}

/** Lets the user choose between the camera and the album, and gives what the user takes or picks there. */
export async function $appChooseImage(cameraOnly = false) {
  const source = await chooseSource(cameraOnly)
  if (!source) return
  return askFrom(source, source === 'camera' ? 'camera' : 'photoLibrary')
}

/**
 * Takes or picks one picture; nothing when the user cancels. Of several sources the user chooses one. Up to 1 MB,
 * or `imageSize` KB if that is more, a picture stays as it is; one chosen from the album beside the camera is
 * always shrunk. `whole` keeps every picture as it is.
 */
export async function $chooseImage({
  sourceType = [],
  imageSize = 300,
  whole = false,
}: { sourceType?: readonly PictureSource[]; imageSize?: number; whole?: boolean } = {}): Promise<
  ChosenPicture | undefined
> {
  const only = sourceType.length === 1 ? sourceType[0] : undefined
  const chosen = only ? await askFrom(only) : await $appChooseImage()
  if (!chosen) return
  const { source, picture } = chosen
  const shrinks = (!only && source === 'album') || picture.size > Math.max(megabyte, imageSize * 1024)
  const reading = shrinks && !whole ? $compressImage(picture) : wholeImage(picture)
  const imagePath = await (only ? reading : whileLoading(reading))
  return imagePath ? { imagePath, imageBase64: withoutPrefix(imagePath) } : undefined
}

/**
 * Takes one picture, or picks up to `most` of the album at once. One after the other they shrink to 300 KB, unless
 * they are to stay `whole`. Of those that can't be read the user has been told.
 */
export async function $chooseImages(most: number, whole = false): Promise<ChosenPicture[]> {
  const source = await chooseSource()
  if (!source) return []
  const { title, text } = permissionKinds[source === 'camera' ? 'camera' : 'photoLibrary']
  $showViewDesc(title, text)
  const pictures = (await orTell(() => askPictures(source, most))) ?? []
  const chosen: ChosenPicture[] = []
  const endLoading = $showLoading()
  for (const picture of pictures) {
    const fits = whole || picture.size <= clearEnough
    const imagePath = await (fits ? wholeImage(picture) : $compressImage(picture, clearEnough))
    if (imagePath) chosen.push({ imagePath, imageBase64: withoutPrefix(imagePath) })
  }
  endLoading()
  return chosen
}
