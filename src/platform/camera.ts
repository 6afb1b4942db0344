import { readPicture } from './pictures'
import { inShell } from './shell'
import { doubleTap } from './taps'

export type PictureSource = 'camera' | 'album'

/** The user doesn't let the app use the camera or the album. */
export class PictureRefused extends Error {}

const refusals = ['OS-PLUG-CAMR-0003', 'OS-PLUG-CAMR-0005']

/** Browsers before iOS 17 and Chrome 114 may not report that the user has closed the file picker. */
const reportsCancel = 'showPopover' in HTMLElement.prototype

/**
 * The browser's own file picker, which opens only right after a tap. The plug-in's picker first draws a preview of each
 * file, for which an iPhone may never load a video.
 */
function chooseFiles(accept: string, max = 1, source: PictureSource = 'album') {
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept, multiple: max > 1 && source === 'album', hidden: true })
  if (source === 'camera') input.setAttribute('capture', 'environment')
  document.body.append(input)
  return new Promise<{ webPath: string }[]>((resolve, reject) => {
    const cancel = () => reject(new Error('cancelled'))
    const files = () => [...(input.files ?? [])]
    input.addEventListener('change', () =>
      resolve(files().map((file) => ({ webPath: URL.createObjectURL(file) }))),
    )
    input.addEventListener('cancel', cancel)
    input.click()
    if (reportsCancel) return

    // If the user touches the page again and there is still no file, the picker is closed.
    const listen = () =>
      window.addEventListener('pointerdown', () => setTimeout(end, 2000), { capture: true, once: true })
    // On a slow phone, that touch may have come before the picker: wait for the next one.
    const end = () => (document.hidden ? listen() : files().length || cancel())
    // Not earlier: the second tap of a double tap still comes before the picker.
    setTimeout(listen, doubleTap)
  }).finally(() => input.remove())
}

/** Copies of what the user takes or picks; empty if they cancel. One of several that can't be read is an empty file. */
async function copiesOf(ask: () => Promise<{ webPath?: string }[]>, max = 1): Promise<Blob[]> {
  try {
    const addresses = (await ask()).flatMap(({ webPath }) => webPath ?? []).slice(0, max)
    if (!addresses.length) throw new Error('nothing came')
    return await Promise.all(
      addresses.map(async (address) => {
        try {
          return await readPicture(address)
        } catch (error) {
          if (addresses.length === 1) throw error
          return new Blob()
        } finally {
          URL.revokeObjectURL(address)
        }
      }),
    )
  } catch (error) {
    const { code, message } = error as { code?: string; message: string }
    if (/cancell?ed/i.test(message)) return []
    throw code && refusals.includes(code) ? new PictureRefused(message) : error
  }
}

/** Copies of the pictures that the user takes, or picks from the album; empty if the user cancels. */
export const askPictures = (source: PictureSource, max = 1) =>
  copiesOf(async () => {
    if (!inShell) return chooseFiles('image/*', max, source)
    const { Camera } = await import('@capacitor/camera')
    if (source === 'camera') return [await Camera.takePhoto({})]
    return (await Camera.chooseFromGallery({ allowMultipleSelection: max > 1, limit: max })).results
  }, max)

/** Like `askPictures`, for one picture; undefined if the user cancels. */
export const askPicture = async (source: PictureSource): Promise<Blob | undefined> =>
  (await askPictures(source))[0]

/** Like `askPicture`, for a video. A browser offers both the camera and the album. */
export async function askVideo(source: PictureSource): Promise<Blob | undefined> {
  const [video] = await copiesOf(async () => {
    if (!inShell) return chooseFiles('video/*')
    const { Camera, MediaTypeSelection } = await import('@capacitor/camera')
    if (source === 'camera') return [await Camera.recordVideo({ isPersistent: false })]
    return (await Camera.chooseFromGallery({ mediaType: MediaTypeSelection.Video })).results
  })
  return video
}

/** The video's length in seconds; undefined if the file doesn't state it. */
export function videoLength(address: string): Promise<number | undefined> {
  const player = document.createElement('video')
  return new Promise((resolve) => {
    const finish = () => resolve(Number.isFinite(player.duration) ? player.duration : undefined)
    player.addEventListener('loadedmetadata', finish)
    player.addEventListener('error', finish)
    player.preload = 'metadata'
    player.src = address
    // An iPhone doesn't load the length by itself.
    player.load()
  })
}
