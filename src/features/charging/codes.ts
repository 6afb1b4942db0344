// The codes on chargers: which charger one means, and sometimes which of its ports.
import { $getURLParams } from '@/common/format'
import { readRecord } from '@/navigation'
import { readStored, store } from '@/platform/storage'

export interface ChargingCode {
  devSn: string
  port?: string
}

/**
 * A serial as a code holds it: in decimal digits or, since a charger prints its memory, as up to three bytes in
 * hexadecimal digits, the lowest first, before a checksum and a "/". Nothing where the text is neither.
 */
function readSerial(code = ''): string | undefined {
  // A line break after the digits would make them hexadecimal ones, those of another charger.
  const text = code.trim()
  if (/^\d+$/.test(text)) return text
  const digits = text.split('/')[0]!.slice(0, 8).slice(0, -2)
  if (!/^[\da-f]+$/i.test(digits)) return
  const bytes = digits.match(/..?/g)!.map((byte) => byte.padStart(2, '0'))
  return String(parseInt(bytes.reverse().join(''), 16))
}

const decode = (text = '') => {
  try {
    return decodeURIComponent(text)
  } catch {
    return ''
  }
}

const portIn = (text: string | undefined) => /^\d+/.exec(text ?? '')?.[0]

/** What a code says that the user has scanned: a link that names the charger anywhere, or the serial alone. */
export function readScanned(text: string): ChargingCode | undefined {
  const [named, port] = ['devSn', 'port'].map((name) => new RegExp(`\\b${name}=([^&#]*)`).exec(text)?.[1])
  const devSn = readSerial(decode(named ?? text.split('=')[1] ?? text))
  return devSn ? { devSn, port: named && portIn(port) } : undefined
}

interface LaunchQuery {
  devSn?: string
  port?: string
  /** A serial in either form. */
  scene?: string
  /** A link, encoded, that names the charger. */
  q?: string
  /** What another app has sent along: JSON text. */
  extraData?: string
}

/** The serial that another app has handed over before the sign-in. It serves once. */
function takeKeptSerial() {
  const { devSn, ...others } = readStored<Record<string, unknown>>('extraData') ?? {}
  if (devSn) store('extraData', others)
  return readSerial(String(devSn ?? ''))
}

/**
 * The charger that the app was opened for. Nothing when it was opened for none; `unreadable` when what names it says
 * nothing.
 */
export function readLaunch(query: LaunchQuery): ChargingCode | 'unreadable' | undefined {
  const { devSn, port, scene, q, extraData } = query
  const link = $getURLParams(q?.includes('?') ? q : decode(q))
  const handed = readRecord<{ devSn?: unknown }>(extraData)?.devSn
  const kept = handed ? undefined : takeKeptSerial()
  const serial = readSerial(String(handed ?? '')) ?? readSerial(scene)
  if (serial) return { devSn: serial, port }
  const linked = readSerial(link.scene || link.devSn)
  if (linked) return { devSn: linked, port: portIn(link.port) ?? port }
  if (devSn) return { devSn, port }
  if (scene || q) return 'unreadable'
  return kept ? { devSn: kept } : undefined
}
