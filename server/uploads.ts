// Pictures and videos that users have uploaded.

const files = new Map<string, { body: Uint8Array<ArrayBuffer>; type: string }>()

function add(body: Uint8Array<ArrayBuffer>, type: string, ending: string) {
  const address = `/uploads/${files.size + 1}.${ending}`
  files.set(address, { body, type })
  return address
}

/** Stores a JPEG picture in Base64 and returns its address. */
export const keepPicture = (base64: string) =>
  add(new Uint8Array(Buffer.from(base64, 'base64')), 'image/jpeg', 'jpg')

/** Stores the pictures of a field that contains several, and returns their addresses. */
export const keepPictures = (field = '', separator = '||') =>
  field.split(separator).filter(Boolean).map(keepPicture)

export const keepFile = async (file: File) =>
  add(new Uint8Array(await file.arrayBuffer()), file.type, file.name.split('.').at(-1)!)

export function uploadedFile({ pathname }: URL) {
  const file = files.get(pathname)
  if (!file) return
  // An upload must never open as a web page: its scripts would run with the server's own origin.
  const type = /^(image\/(?!svg)|video\/)/.test(file.type) ? file.type : 'application/octet-stream'
  return new Response(file.body, { headers: { 'content-type': type } })
}
