// Page addresses: a path, "?" and key=value pairs. Values are encoded once here and decoded once here.

export type Query = Record<string, string>

/** Half an emoji, where somebody's text was cut, can't be encoded by itself. */
export const encode = (text: string) => encodeURIComponent(text.replace(/\p{Surrogate}/gu, '\uFFFD'))

/** A page address with its values; records and lists travel as JSON text, absent values not at all. */
export function writeAddress(path: string, values: Record<string, unknown> = {}) {
  const pairs = Object.entries(values)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([key, value]) => {
      const text = typeof value === 'object' ? JSON.stringify(value) : String(value)
      return `${encode(key)}=${encode(text)}`
    })
  return pairs.length ? `${path}${path.includes('?') ? '&' : '?'}${pairs.join('&')}` : path
}

/** What was encoded once more on its way. A text with a "%" of its own stays as it is. */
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
  // Links from outside may end with a web address that nobody encoded: it reaches to the end of the text.
  const open = /(?:^|&)url=(https?:\/\/.*)$/s.exec(text)
  if (open) {
    query.url = open[1]!
    text = text.slice(0, open.index)
  }
  for (const pair of text.split('&')) {
    if (!pair) continue
    const cut = pair.indexOf('=')
    const key = decode(cut < 0 ? pair : pair.slice(0, cut))
    query[key] = cut < 0 ? '' : decode(pair.slice(cut + 1))
  }
  return { path: address.slice(0, at), query }
}

/**
 * The record that another page handed over as JSON text; nothing where the text holds none. A link's could hold a value that
 * can't be written as text, at which the whole app would stop drawing.
 */
export function readRecord<T>(text: string | undefined, rounds = 5): T | undefined {
  if (!text) return
  try {
    return JSON.parse(text, (name, value) => (name === 'toString' ? undefined : value)) as T
  } catch {
    // In a link it may have been encoded once more, but not thousands of times.
    const decoded = decode(text)
    return decoded === text || !rounds ? undefined : readRecord(decoded, rounds - 1)
  }
}
