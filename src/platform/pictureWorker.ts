// Runs beside the screen: a phone's photo takes too long to decode in front of the user.

export interface ShrinkOrder {
  picture: Blob
  limit: number
}

/** Halves the sides, at least once, until the file fits. The picture comes out upright. */
async function shrink({ picture, limit }: ShrinkOrder) {
  let image: ImageBitmap | OffscreenCanvas = await createImageBitmap(picture)
  let file: Blob
  do {
    const half: OffscreenCanvas = new OffscreenCanvas(Math.ceil(image.width / 2), Math.ceil(image.height / 2))
    const context = half.getContext('2d')!
    context.fillStyle = '#fff'
    context.fillRect(0, 0, half.width, half.height)
    context.drawImage(image, 0, 0, half.width, half.height)
    file = await half.convertToBlob({ type: 'image/jpeg', quality: 0.5 })
    image = half
  } while (file.size > limit)
  return file
}

addEventListener('message', async ({ data }: MessageEvent<ShrinkOrder>) => {
  postMessage(await shrink(data).catch(String))
})
