// Advertising. The shell provides it as the plug-in "Advertising", with the methods below. Without the plug-in, and in
// a browser, there are no advertisements.
import { $showErrorLog } from './log'
import { shellPlugin } from './shellPlugin'

export interface Advertisement {
  id: string
  /** A web address. */
  picture: string
  text: string
}

interface Advertising {
  /** What the advertising network may learn about the user and the phone. */
  setConsent(consent: Record<string, boolean>): Promise<void>
  /** Whether an advertisement covers the app while it starts. The plug-in remembers this for the next start. */
  setSplash(options: { shows: boolean }): Promise<void>
  /** Rejects if there is no advertisement. */
  load(options: { slot: string }): Promise<Advertisement>
  open(options: { id: string }): Promise<void>
}

const plugin = () => shellPlugin<Advertising>('Advertising')

/** The user doesn't need to know that an advertisement is missing. */
const logFailure = (error: unknown) => void $showErrorLog('no advertisement', String(error))

export async function prepareAdvertising(showsSplash: boolean) {
  try {
    await plugin()?.setConsent({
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
    })
    await plugin()?.setSplash({ shows: showsSplash })
  } catch (error) {
    logFailure(error)
  }
}

/** Undefined if there is no advertisement for the slot. */
export const loadAdvertisement = async (slot: string) => plugin()?.load({ slot }).catch(logFailure)

export const openAdvertisement = ({ id }: Advertisement) => void plugin()?.open({ id }).catch(logFailure)
