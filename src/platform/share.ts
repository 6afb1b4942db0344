// The phone's share sheet, where the user chooses whom to share with.
import { inShell } from './shell'

export interface Shared {
  title: string
  text: string
  url: string
}

/** Cancelling is no failure, nor is a double tap: the phone refuses a second call while the sheet opens. */
const unlessCancelled = (error: unknown) => {
  if (!/abort|cancel|InvalidState|in progress/i.test(String(error))) throw error
}

/** Returns false where the phone has no share sheet. Throws when sharing fails, but not when the user cancels. */
export async function share(what: Shared): Promise<boolean> {
  if (!inShell) {
    if (!('share' in navigator)) return false
    // No `await` before this: browsers allow sharing only right after a tap.
    await navigator.share(what).catch(unlessCancelled)
    return true
  }
  const { Share } = await import('@capacitor/share')
  if (!(await Share.canShare()).value) return false
  await Share.share(what).catch(unlessCancelled)
  return true
}

/** The current frame of a video as a data URL. */
function frameOf(video: HTMLVideoElement) {
  const { videoWidth: width, videoHeight: height } = video
  if (!width) throw new Error('no picture')
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  canvas.getContext('2d')!.drawImage(video, 0, 0)
  return canvas.toDataURL('image/jpeg')
}

async function draw(element: HTMLElement) {
  const { toJpeg } = await import('html-to-image')
  // Otherwise Safari leaves out large pictures that it hasn't decoded yet.
  for (const picture of element.querySelectorAll('img')) picture.decoding = 'sync'
  return toJpeg(element, {
    backgroundColor: '#fff',
    pixelRatio: 2,
    skipFonts: true,
    // A picture that can't be loaded leaves its place empty.
    onImageErrorHandler: () => {},
  })
}

/** Like `share`, with a picture of what the element shows. In the shell, it replaces the last file of that name. */
export async function sharePicture(element: HTMLElement, name: string): Promise<boolean> {
  const picture = element instanceof HTMLVideoElement ? frameOf(element) : await draw(element)
  if (!inShell) {
    const blob = await (await fetch(picture)).blob()
    const files = [new File([blob], name, { type: blob.type })]
    if (!navigator.canShare?.({ files })) return false
    await navigator.share({ files }).catch(unlessCancelled)
    return true
  }
  const [{ Share }, { Directory, Filesystem }] = await Promise.all([
    import('@capacitor/share'),
    import('@capacitor/filesystem'),
  ])
  const { uri } = await Filesystem.writeFile({
    path: name,
    data: picture.slice(picture.indexOf(',') + 1),
    directory: Directory.Cache,
  })
  await Share.share({ files: [uri] }).catch(unlessCancelled)
  return true
}
