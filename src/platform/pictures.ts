// Pictures as files. All of this works on the app's own copies, never on the user's photo.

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
export async function shrinkPicture(picture: Blob, limit: number): Promise<Blob> {
  let image: ImageBitmap | HTMLCanvasElement = await createImageBitmap(picture)
  let file: Blob | null
  do {
    const half: HTMLCanvasElement = document.createElement('canvas')
    half.width = Math.ceil(image.width / 2)
    half.height = Math.ceil(image.height / 2)
    const context = half.getContext('2d')!
    context.fillStyle = '#fff'
    context.fillRect(0, 0, half.width, half.height)
    context.drawImage(image, 0, 0, half.width, half.height)
    file = await new Promise<Blob | null>((resolve) => half.toBlob(resolve, 'image/jpeg', 0.5))
    if (!file) throw new Error('no picture')
    image = half
  } while (file.size > limit)
  return file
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
