// Reads the codes on chargers. They name a charger, and some also one of its ports.
import { numberInScannedCode, valuesInScannedLink } from '@/common/format'
import { decode, readRecord } from '@/navigation'
import { readStored, store } from '@/platform/storage'

export interface ChargingCode {
  devSn: string
  port?: string
}

const portIn = (text: string | undefined) => /^\d+/.exec(text ?? '')?.[0]

/** Reads a scanned code: a link with a `devSn` anywhere, a link whose first value is the serial, or just the serial. */
export function readScanned(code: string): ChargingCode | undefined {
  // A code for the phone's camera has the charger's link encoded within the app's own.
  const text = decode(code)
  const [serial, port] = ['devSn', 'port'].map((name) => new RegExp(`\\b${name}=([^&#]*)`).exec(text)?.[1])
  const devSn = numberInScannedCode(serial ?? text.split('=')[1] ?? text)
  return devSn ? { devSn, port: serial && portIn(port) } : undefined
}

interface LaunchQuery {
  devSn?: string
  port?: string
  /** A serial, decimal or hexadecimal. */
  scene?: string
  /** A link with the serial in its query, usually encoded. */
  q?: string
  /** Data from another app, as JSON. */
  extraData?: string
}

// The serial that another app has passed on before the user signed in. It is deleted here, so that it is used once.
function takeStoredSerial() {
  const { devSn, ...others } = readStored('extraData') ?? {}
  if (devSn) store('extraData', others)
  return numberInScannedCode(String(devSn ?? ''))
}

/** The charger that the app was opened for: `undefined` if there is none, `unreadable` if the code can't be read. */
export function takeLaunchCode(query: LaunchQuery): ChargingCode | 'unreadable' | undefined {
  const { devSn, port, scene, q, extraData } = query
  const link = valuesInScannedLink(q)
  const passedSerial = readRecord<{ devSn?: unknown }>(extraData)?.devSn
  const storedSerial = passedSerial ? undefined : takeStoredSerial()
  const serial = numberInScannedCode(String(passedSerial ?? '')) ?? numberInScannedCode(scene)
  if (serial) return { devSn: serial, port }
  const linkedSerial = numberInScannedCode(link.scene || link.devSn)
  if (linkedSerial) return { devSn: linkedSerial, port: portIn(link.port) ?? port }
  if (devSn) return { devSn, port }
  if (scene || q) return 'unreadable'
  return storedSerial ? { devSn: storedSerial } : undefined
}
