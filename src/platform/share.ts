// The phone's own sheet for sharing, where the user chooses with whom.
import { inShell } from './shell'

export interface Shared {
  title: string
  text: string
  url: string
}

/** The second of two taps, while the sheet opens, is refused. */
const unlessCancelled = (error: unknown) => {
  if (!/abort|cancel|InvalidState|in progress/i.test(String(error))) throw error
}

/** False where the phone has no such sheet. Throws when sharing fails; a user who changes their mind is no failure. */
export async function share(what: Shared): Promise<boolean> {
  if (!inShell) {
    if (!('share' in navigator)) return false
    // At once: a browser refuses what comes after a wait for the plug-in.
    await navigator.share(what).catch(unlessCancelled)
    return true
  }
  const { Share } = await import('@capacitor/share')
  if (!(await Share.canShare()).value) return false
  await Share.share(what).catch(unlessCancelled)
  return true
}

/** What a video shows at this moment. */
function frameOf(video: HTMLVideoElement) {
  const { videoWidth: width, videoHeight: height } = video
  if (!width) throw new Error('no picture')
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  canvas.getContext('2d')!.drawImage(video, 0, 0)
  return canvas.toDataURL('image/jpeg')
}

async function drawn(element: HTMLElement) {
  const { toJpeg } = await import('html-to-image')
  // Safari would leave out a large picture that it hasn't unpacked yet.
  for (const picture of element.querySelectorAll('img')) picture.decoding = 'sync'
  return toJpeg(element, {
    backgroundColor: '#fff',
    pixelRatio: 2,
    skipFonts: true,
    // One that is missing leaves its place empty.
    onImageErrorHandler: () => {},
  })
}

/** As `share`, with a picture of what the element shows. The file replaces the last one of its name. */
export async function sharePicture(element: HTMLElement, name: string): Promise<boolean> {
  const picture = element instanceof HTMLVideoElement ? frameOf(element) : await drawn(element)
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
