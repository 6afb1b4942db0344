// Conversions between bytes and text, shared by storage, field encryption and the door protocol.

export const bytes = {
  fromUtf8: (text: string): Uint8Array => new TextEncoder().encode(text),
  fromBase64: (text: string): Uint8Array<ArrayBuffer> =>
    Uint8Array.from(atob(text), (char) => char.charCodeAt(0)),
  fromHex: (digits: string): Uint8Array =>
    Uint8Array.from(digits.match(/..?/g) ?? [], (pair) => parseInt(pair, 16)),
  join(...parts: Uint8Array[]) {
    const all = new Uint8Array(parts.reduce((length, part) => length + part.length, 0))
    let at = 0
    for (const part of parts) {
      all.set(part, at)
      at += part.length
    }
    return all
  },
}

/** Throws if the bytes aren't valid UTF-8. */
export const utf8 = (data: Uint8Array) => new TextDecoder('utf-8', { fatal: true }).decode(data)

export function base64(data: Uint8Array) {
  let text = ''
  // In pieces, since a call takes a limited number of arguments.
  for (let at = 0; at < data.length; at += 0x8000)
    text += String.fromCharCode(...data.subarray(at, at + 0x8000))
  return btoa(text)
}

export const hex = (data: Uint8Array) =>
  Array.from(data, (byte) => byte.toString(16).padStart(2, '0')).join('')
