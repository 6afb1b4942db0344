import { readPicture } from './pictures'

export type PictureSource = 'camera' | 'album'

/** The user doesn't let the app use the camera or the album. */
export class PictureRefused extends Error {}

const refusals = ['OS-PLUG-CAMR-0003', 'OS-PLUG-CAMR-0005']

/** Copies of the pictures that the user takes, or picks from the album; none when the user cancels. */
export async function askPictures(source: PictureSource, most = 1): Promise<Blob[]> {
  const { Camera } = await import('@capacitor/camera')
  try {
    const pictures =
      source === 'camera'
        ? [await Camera.takePhoto({ webUseInput: true })]
        : (await Camera.chooseFromGallery({ allowMultipleSelection: most > 1, limit: most })).results
    const addresses = pictures.flatMap(({ webPath }) => webPath ?? []).slice(0, most)
    if (!addresses.length) throw new Error('no picture came')
    return await Promise.all(
      addresses.map((address) => readPicture(address).finally(() => URL.revokeObjectURL(address))),
    )
  } catch (error) {
    const { code, message } = error as { code?: string; message: string }
    if (/cancell?ed/i.test(message)) return []
    throw code && refusals.includes(code) ? new PictureRefused(message) : error
  }
}

/** One such picture; nothing when the user cancels. */
export const askPicture = async (source: PictureSource): Promise<Blob | undefined> =>
  (await askPictures(source))[0]
