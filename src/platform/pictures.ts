// Picture files. These functions only change copies, never the user's photo.

/** Loads a picture or video from an address that the page can show. */
export async function readPicture(address: string): Promise<Blob> {
  // Inside the iPhone app, a video's answer has a status and a type only if the request names a range.
  const headers = address.startsWith('capacitor:') ? { range: 'bytes=0-' } : undefined
  const answer = await fetch(address, { headers })
  if (!answer.ok) throw new Error(`status ${answer.status}`)
  return answer.blob()
}

/** The size in pixels, as the picture is displayed upright. Throws if the file isn't a picture. */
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

/** A JPEG copy of at most `limit` bytes and at most half the width, upright. */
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

const [start, exif, captions, remark, pixels] = [0xffd8, 0xffe1, 0xffed, 0xfffe, 0xffda]

/** The orientation from the Exif data at `begin`; undefined if that is missing or invalid. */
function turnIn(notes: DataView, begin: number) {
  const at = begin + 10
  if (notes.getUint32(begin + 4) !== 0x45786966) return
  try {
    const little = notes.getUint16(at) === 0x4949
    const list = at + notes.getUint32(at + 4, little)
    for (let row = list + 2; row < list + 2 + 12 * notes.getUint16(list, little); row += 12)
      if (notes.getUint16(row, little) === 0x112) return notes.getUint16(row + 8, little)
  } catch {}
}

/** Removes a photo's metadata, such as where it was taken, except for its orientation. Only changes JPEG files. */
export async function withoutNotes(picture: Blob): Promise<Blob> {
  const view = new DataView(await picture.arrayBuffer())
  if (view.byteLength < 4 || view.getUint16(0) !== start) return picture
  const parts: BlobPart[] = []
  let turn: number | undefined
  let at = 2
  for (let kind; at + 4 < view.byteLength && (kind = view.getUint16(at)) > 0xff00 && kind !== pixels;) {
    const end = at + 2 + view.getUint16(at + 2)
    if (kind === exif) turn ??= turnIn(view, at)
    else if (kind !== captions && kind !== remark) parts.push(picture.slice(at, end))
    at = end
  }
  const upright = [0xff, 0xe1, 0, 34, 69, 120, 105, 102, 0, 0, 77, 77, 0, 42, 0, 0, 0, 8, 0, 1, 1, 18, 0, 3]
  const notes = new Uint8Array([...upright, 0, 0, 0, 1, 0, turn ?? 1, 0, 0, 0, 0, 0, 0])
  return new Blob([picture.slice(0, 2), notes, ...parts, picture.slice(at)], { type: picture.type })
}

/** The picture as a data URL, which ends in its Base64 text. */
export function dataAddress(picture: Blob): Promise<string> {
  const reader = new FileReader()
  return new Promise((resolve, reject) => {
    reader.addEventListener('load', () => resolve(reader.result as string))
    reader.addEventListener('error', () => reject(reader.error))
    reader.readAsDataURL(picture)
  })
}
