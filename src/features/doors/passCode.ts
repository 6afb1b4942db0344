// The user's personal pass: a picture of a code that the server draws and a door's reader reads.
import { readStored, store } from '@/platform/storage'
import { $getUserInfo, $getUserToken } from '@/records'
import { ask } from '@/request'

interface PassCode {
  /** Goes into an `<img>` as it is. */
  qrCodeBase64: string
  /** How long it is valid, in ms. */
  expiresTime?: number
}

export const fetchPassCode = () =>
  ask<PassCode>('/appUser/app/getPersonalPasscode', {}, { isShowLoading: false })

interface KeptCode {
  userId?: string | number
  qrCode: string
  oldTime: number
  expirationTime?: number
}

/** The code fetched last while it is valid, else a new one. Nothing when the server gives none. */
export async function validPassCode() {
  // What an ended sign-in has left behind is nobody's, and a tab that had been asleep may have kept another user's.
  const userId = $getUserInfo()?.id
  const kept = $getUserToken() ? readStored<KeptCode>('personalCodeData') : undefined
  // A clock that has been set back makes no code younger.
  if (
    kept &&
    (kept.userId ?? userId) === userId &&
    Math.abs(Date.now() - kept.oldTime) <= (kept.expirationTime ?? Infinity)
  )
    return kept.qrCode
  const { code, data } = await fetchPassCode()
  if (code !== 0 || !data?.qrCodeBase64) return
  const { qrCodeBase64: qrCode, expiresTime: expirationTime } = data
  store('personalCodeData', { userId, qrCode, oldTime: Date.now(), expirationTime } satisfies KeptCode)
  return qrCode
}
