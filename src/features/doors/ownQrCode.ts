// The user's personal pass: a QR code, drawn by the server, for the door readers.
import { readStored, store } from '@/platform/storage'
import { load } from '@/request'

interface OwnQrCode {
  /** A data URL for an `<img>`. */
  qrCodeBase64: string
  /** Validity period in ms. */
  expiresTime?: number
}

export const fetchOwnQrCode = () => load<OwnQrCode>('/appUser/app/getPersonalPasscode')

interface StoredCode {
  qrCode: string
  oldTime: number
  expirationTime?: number
}

/** The stored code while it is valid. */
export function keptOwnQrCode() {
  const stored = readStored<StoredCode>('personalCodeData')
  if (stored && Date.now() - stored.oldTime <= (stored.expirationTime ?? Infinity)) return stored.qrCode
}

/** The stored code while it is valid, otherwise a new one. Undefined if the server gives none. */
export async function loadOwnQrCode() {
  const kept = keptOwnQrCode()
  if (kept) return kept
  const { code, data } = await fetchOwnQrCode()
  if (code !== 0 || !data?.qrCodeBase64) return
  const { qrCodeBase64: qrCode, expiresTime: expirationTime } = data
  store('personalCodeData', { qrCode, oldTime: Date.now(), expirationTime } satisfies StoredCode)
  return qrCode
}
