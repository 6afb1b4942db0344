import { readPicture } from './pictures'

export type PictureSource = 'camera' | 'album'

/** The user doesn't let the app use the camera or the album. */
export class PictureRefused extends Error {}

const refusals = ['OS-PLUG-CAMR-0003', 'OS-PLUG-CAMR-0005']

/** A copy of the picture that the user takes, or picks from the album; nothing when the user cancels. */
export async function askPicture(source: PictureSource): Promise<Blob | undefined> {
  const { Camera } = await import('@capacitor/camera')
  try {
    const picture =
      source === 'camera'
        ? await Camera.takePhoto({ webUseInput: true })
        : (await Camera.chooseFromGallery({})).results[0]
    const address = picture?.webPath
    if (!address) throw new Error('no picture came')
    return await readPicture(address).finally(() => URL.revokeObjectURL(address))
  } catch (error) {
    const { code, message } = error as { code?: string; message: string }
    if (/cancell?ed/i.test(message)) return
    throw code && refusals.includes(code) ? new PictureRefused(message) : error
  }
}
