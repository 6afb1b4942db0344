// Pictures as files. All of this works on the app's own copies, never on the user's photo.
import type { ShrinkOrder } from './pictureWorker'

/** The picture behind an address that an `<img>` can show. */
export async function readPicture(address: string): Promise<Blob> {
  const answer = await fetch(address)
  if (!answer.ok) throw new Error(`status ${answer.status}`)
  return answer.blob()
}

/** The size in pixels, as the picture shows upright. Fails for a file that is no picture. */
export async function pictureSize(picture: Blob) {
  const image = new Image()
  image.src = URL.createObjectURL(picture)
  try {
    await image.decode()
    return { width: image.naturalWidth, height: image.naturalHeight }
  } finally {
    URL.revokeObjectURL(image.src)
  }
}

/** A smaller JPEG copy of at most `limit` bytes, at most half as wide, upright. */
export function shrinkPicture(picture: Blob, limit: number): Promise<Blob> {
  const worker = new Worker(new URL('./pictureWorker.ts', import.meta.url), { type: 'module' })
  return new Promise<Blob>((resolve, reject) => {
    worker.addEventListener('message', ({ data }: MessageEvent<Blob | string>) =>
      data instanceof Blob ? resolve(data) : reject(new Error(data)),
    )
    worker.addEventListener('error', ({ message }) => reject(new Error(message)))
    worker.postMessage({ picture, limit } satisfies ShrinkOrder, [])
  }).finally(() => worker.terminate())
}

/** The whole picture as a "data:" address, which ends in its Base64 text. */
export function dataAddress(picture: Blob): Promise<string> {
  const reader = new FileReader()
  return new Promise((resolve, reject) => {
    reader.addEventListener('load', () => resolve(reader.result as string))
    reader.addEventListener('error', () => reject(reader.error))
    reader.readAsDataURL(picture)
  })
}
