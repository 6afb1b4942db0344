import qrcode from 'qrcode'
import { ok, type Handlers } from '../reply.ts'

// The user's pass code, and the device data that the phone uploads after opening a door.
export const doorPages: Handlers = {
  async '/appUser/app/getPersonalPasscode'({ user }) {
    const picture = await qrcode.toString(`pass-${user.id}-${Date.now()}`, { type: 'svg', margin: 2 })
    const qrCodeBase64 = `data:image/svg+xml;base64,${btoa(picture)}`
    return ok({ qrCodeBase64, expiresTime: 5 * 60_000 })
  },

  '/devDevice/app/uploadRemainingBattery': () => ok(),
  '/devDevice/app/uploadFirmVersion': () => ok(),
  '/devDevice/app/configSimNumber': () => ok(),
}
