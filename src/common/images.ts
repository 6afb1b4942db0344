// Takes or picks photos and shrinks them for the server, as Base64 text. If a picture can't be read, the functions tell
// the user and return `undefined`.
import { $t } from '@/locale'
import { $showLoading, $showToast, showActionSheet, whileLoading } from '@/navigation'
import { askPicture, askPictures, PictureRefused, type PictureSource } from '@/platform/camera'
import { $showErrorLog } from '@/platform/log'
import { dataAddress, pictureSize, readPicture, shrinkPicture, withoutNotes } from '@/platform/pictures'
import { $showViewDesc, offerSettings, permissionKinds } from './phonePermission'

/** A picture, or an address that an `<img>` can show. */
export type Picture = Blob | string

export interface ChosenPicture {
  /** For the `src` of an `<img>`. */
  imagePath: string
  /** Without the prefix of the "data:" address. */
  imageBase64: string
}

/**
 * The photos as one text, for a request that sends all of them in one field. The server's operation decides the
 * separator. A position without a photo stays empty.
 */
export const joinPhotos = (photos: readonly (ChosenPicture | undefined)[], separator: '||' | ',') =>
  photos.map((photo) => photo?.imageBase64).join(separator)

const smallEnough = 40 * 1024
/** For photos of things and documents, whose details matter. */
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

/** The size in bytes, and the upright picture's width and height in pixels. */
export const $getImageInfo = (picture: Picture) =>
  orTell(async () => {
    const copy = await file(picture)
    return { ...(await pictureSize(copy)), size: copy.size }
  })

/** The picture in full size, as a "data:" address. Others may see it, so it doesn't say where it was taken. */
const fullSizeImage = (picture: Blob) =>
  orTell(async () => {
    await pictureSize(picture)
    return dataAddress(await withoutNotes(picture))
  })

/** A copy of at most 40 KB, or `limit` bytes, and at most half the width, as a "data:" address. */
export const $compressImage = (picture: Picture, limit = smallEnough) =>
  orTell(async () => dataAddress(await shrinkPicture(await file(picture), limit)))

export const $getImageBase64 = (picture: Picture) =>
  orTell(async () => withoutPrefix(await dataAddress(await file(picture))))

/** The approximate size of a Base64 text's content in bytes. */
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

/** Lets the user choose between camera and album, and then take or pick a picture. */
export async function $appChooseImage(cameraOnly = false) {
  const source = await chooseSource(cameraOnly)
  if (!source) return
  return askFrom(source, source === 'camera' ? 'camera' : 'photoLibrary')
}

/**
 * Takes or picks one picture; `undefined` if the user cancels. If there are several sources, the user chooses one.
 * Shrinks pictures above 1 MB, or `imageSize` KB if that is more, to 40 KB. If the user has chosen the album over the
 * camera, it shrinks every picture.
 */
export async function $chooseImage({
  sourceType = [],
  imageSize = 300,
}: { sourceType?: readonly PictureSource[]; imageSize?: number } = {}): Promise<ChosenPicture | undefined> {
  const only = sourceType.length === 1 ? sourceType[0] : undefined
  const chosen = only ? await askFrom(only) : await $appChooseImage()
  if (!chosen) return
  const { source, picture } = chosen
  const shrinks = (!only && source === 'album') || picture.size > Math.max(megabyte, imageSize * 1024)
  const reading = shrinks ? $compressImage(picture) : fullSizeImage(picture)
  const imagePath = await (only ? reading : whileLoading(reading))
  return imagePath ? { imagePath, imageBase64: withoutPrefix(imagePath) } : undefined
}

/**
 * Takes one picture, or picks up to `max` from the album. Shrinks them to 300 KB, unless `fullSize` is set. Leaves out
 * those that can't be read, and tells the user.
 */
export async function $chooseImages(max: number, fullSize = false): Promise<ChosenPicture[]> {
  const source = await chooseSource()
  if (!source) return []
  const { title, text } = permissionKinds[source === 'camera' ? 'camera' : 'photoLibrary']
  $showViewDesc(title, text)
  const pictures = (await orTell(() => askPictures(source, max))) ?? []
  const chosen: ChosenPicture[] = []
  const endLoading = $showLoading()
  for (const picture of pictures) {
    const fits = fullSize || picture.size <= clearEnough
    const imagePath = await (fits ? fullSizeImage(picture) : $compressImage(picture, clearEnough))
    if (imagePath) chosen.push({ imagePath, imageBase64: withoutPrefix(imagePath) })
  }
  endLoading()
  return chosen
}
