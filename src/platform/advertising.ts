// Advertising. The shell provides it as the plug-in "Advertising", with the methods below. Without the plug-in, and in
// a browser, there are no advertisements.
import { $showErrorLog } from './log'
import { shellPlugin } from './shellPlugin'

export interface Advertisement {
  id: string
  /** An https address. */
  picture: string
  text: string
}

interface Advertising {
  /** What the advertising network may learn about the user and the phone. */
  setConsent(consent: Record<string, boolean>): Promise<void>
  /**
   * Whether an advertisement covers the app while it starts. The plug-in remembers this and the consent for the next
   * start.
   */
  setSplash(options: { shows: boolean }): Promise<void>
  /** Rejects if there is no advertisement. */
  load(options: { slot: string }): Promise<Advertisement>
  open(options: { id: string }): Promise<void>
}

const plugin = () => shellPlugin<Advertising>('Advertising')

/** The user doesn't need to know that an advertisement is missing. */
const logFailure = (error: unknown) => void $showErrorLog('no advertisement', String(error))

let consent: Promise<void> | undefined
/** The first page may load its advertisements before `prepareAdvertising` runs. */
const giveConsent = async () =>
  (consent ??= plugin()?.setConsent({
    isAdult: true,
    phoneState: true,
    storage: true,
    location: true,
    wifiState: true,
    macAddress: true,
    androidId: true,
    oaid: true,
    ipAddress: true,
    installedApps: false,
    runningApps: false,
    networkStrategy: true,
  }))

export async function prepareAdvertising(showsSplash: boolean) {
  try {
    await giveConsent()
    await plugin()?.setSplash({ shows: showsSplash })
  } catch (error) {
    logFailure(error)
  }
}

/** Resolves when the picture has loaded. Undefined if there is no advertisement for the slot. */
export async function loadAdvertisement(slot: string) {
  try {
    await giveConsent()
    const advertisement = await plugin()?.load({ slot })
    if (!advertisement) return
    const image = new Image()
    image.src = advertisement.picture
    await image.decode()
    return advertisement
  } catch (error) {
    return logFailure(error)
  }
}

export const openAdvertisement = ({ id }: Advertisement) => void plugin()?.open({ id }).catch(logFailure)
