// Pictures and videos that users sent, under addresses of their own.

const files = new Map<string, { body: Uint8Array<ArrayBuffer>; type: string }>()

function keep(body: Uint8Array<ArrayBuffer>, type: string, ending: string) {
  const address = `/uploads/${files.size + 1}.${ending}`
  files.set(address, { body, type })
  return address
}

/** Keeps a JPEG picture given as Base64 text, and tells its address. */
export const keepPicture = (base64: string) =>
  keep(new Uint8Array(Buffer.from(base64, 'base64')), 'image/jpeg', 'jpg')

export const keepFile = async (file: File) =>
  keep(new Uint8Array(await file.arrayBuffer()), file.type, file.name.split('.').at(-1)!)

export function uploadedFile({ pathname }: URL) {
  const file = files.get(pathname)
  if (!file) return
  // Whatever its sender calls it, it must not run as a page of the server's own.
  const type = /^(image\/(?!svg)|video\/)/.test(file.type) ? file.type : 'application/octet-stream'
  return new Response(file.body, { headers: { 'content-type': type } })
}
