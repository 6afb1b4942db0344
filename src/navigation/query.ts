// Page addresses: a path, "?" and key=value pairs. Values are encoded once here and decoded once here.

export type Query = Record<string, string>

/** Replaces half an emoji, which is left where a text was cut: it can't be encoded. */
export const encode = (text: string) => encodeURIComponent(text.replace(/\p{Surrogate}/gu, '\uFFFD'))

/** A page address with its values. Records and lists become JSON text; undefined and null are left out. */
export function writeAddress(path: string, values: Record<string, unknown> = {}) {
  const pairs = Object.entries(values)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([key, value]) => {
      const text = typeof value === 'object' ? JSON.stringify(value) : String(value)
      return `${encode(key)}=${encode(text)}`
    })
  return pairs.length ? `${path}${path.includes('?') ? '&' : '?'}${pairs.join('&')}` : path
}

/** Decodes a text. One that contains a "%" of its own stays as it is. */
export function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

export function readAddress(address: string): { path: string; query: Query } {
  const at = address.indexOf('?')
  if (at < 0) return { path: address, query: {} }
  const query: Query = {}
  let text = address.slice(at + 1)
  // Links from outside may end with a web address that isn't encoded. It reaches to the end of the text.
  const unencodedUrl = /(?:^|&)url=(https?:\/\/.*)$/s.exec(text)
  if (unencodedUrl) {
    query.url = unencodedUrl[1]!
    text = text.slice(0, unencodedUrl.index)
  }
  for (const pair of text.split('&')) {
    if (!pair) continue
    const cut = pair.indexOf('=')
    const key = decode(cut < 0 ? pair : pair.slice(0, cut))
    query[key] = cut < 0 ? '' : decode(pair.slice(cut + 1))
  }
  return { path: address.slice(0, at), query }
}

/** Reads a record that another page has passed as JSON text; undefined if the text isn't JSON. */
export function readRecord<T>(text: string | undefined): T | undefined {
  if (!text) return
  try {
    return JSON.parse(text) as T
  } catch {
    // A link may have been encoded again.
    const decoded = decode(text)
    return decoded === text ? undefined : readRecord(decoded)
  }
}
