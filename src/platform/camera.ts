// Loaded with the page: a browser opens its chooser only right after the tap, and tells nothing where it doesn't.
import { Camera, MediaTypeSelection } from '@capacitor/camera'
import { readPicture } from './pictures'
import { inShell } from './shell'
import { doubleTap } from './taps'

export type PictureSource = 'camera' | 'album'

/** The user doesn't let the app use the camera or the album. */
export class PictureRefused extends Error {}

const refusals = ['OS-PLUG-CAMR-0003', 'OS-PLUG-CAMR-0005']

/** Browsers before iOS 17 and Chrome 114 may not tell that the user has closed the chooser. */
const tellsClosing = inShell || 'showPopover' in HTMLElement.prototype

/** They have when the page is touched again and no file comes. */
const closedUnheard = () =>
  new Promise<never>((_, reject) => {
    const touched = () => setTimeout(end, 2000)
    function end() {
      const choosers = document.querySelectorAll<HTMLInputElement>('body > [type=file]')
      if (![...choosers].some(({ files }) => files?.length)) reject(new Error('cancelled'))
    }
    // The second of two taps still comes before the chooser.
    setTimeout(
      () => window.addEventListener('pointerdown', touched, { capture: true, once: true }),
      doubleTap,
    )
  })

/** Copies of what the user takes or picks; none when the user cancels. Of several, an unreadable one is empty. */
async function copiesOf(ask: () => Promise<{ webPath?: string }[]>, most = 1): Promise<Blob[]> {
  try {
    const chosen = await (tellsClosing ? ask() : Promise.race([ask(), closedUnheard()]))
    const addresses = chosen.flatMap(({ webPath }) => webPath ?? []).slice(0, most)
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

/** Copies of the pictures that the user takes, or picks from the album; none when the user cancels. */
export const askPictures = (source: PictureSource, most = 1) =>
  copiesOf(
    async () =>
      source === 'camera'
        ? [await Camera.takePhoto({ webUseInput: true })]
        : (await Camera.chooseFromGallery({ allowMultipleSelection: most > 1, limit: most })).results,
    most,
  )

/** One such picture; nothing when the user cancels. */
export const askPicture = async (source: PictureSource): Promise<Blob | undefined> =>
  (await askPictures(source))[0]

/** A video in the same way. A browser offers the camera and the album at once. */
export async function askVideo(source: PictureSource): Promise<Blob | undefined> {
  const [video] = await copiesOf(async () =>
    source === 'camera' && inShell
      ? [await Camera.recordVideo({ isPersistent: false })]
      : (await Camera.chooseFromGallery({ mediaType: MediaTypeSelection.Video })).results,
  )
  return video
}

/** Its length in seconds; nothing where the file doesn't tell. */
export function videoLength(address: string): Promise<number | undefined> {
  const player = document.createElement('video')
  return new Promise((resolve) => {
    const tell = () => resolve(Number.isFinite(player.duration) ? player.duration : undefined)
    player.addEventListener('loadedmetadata', tell)
    player.addEventListener('error', tell)
    player.preload = 'metadata'
    player.src = address
    // An iPhone reads nothing of it before.
    player.load()
  })
}
