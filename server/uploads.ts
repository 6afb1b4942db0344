// Pictures that users sent, under addresses of their own.

const pictures = new Map<string, Buffer>()

/** Keeps a JPEG picture given as Base64 text, and tells its address. */
export function keepPicture(base64: string) {
  const address = `/uploads/${pictures.size + 1}.jpg`
  pictures.set(address, Buffer.from(base64, 'base64'))
  return address
}

export function uploadedPicture({ pathname }: URL) {
  const picture = pictures.get(pathname)
  return picture && new Response(new Uint8Array(picture), { headers: { 'content-type': 'image/jpeg' } })
}
