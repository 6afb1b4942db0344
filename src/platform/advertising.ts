// Advertising. The shell brings it as the plug-in "Advertising", whose methods bear the names below; without it,
// and in a browser, there is none.
import { $showErrorLog } from './log'
import { shellPlugin } from './shellPlugin'

export interface Advertisement {
  id: string
  picture: string
  text: string
}

interface Advertising {
  /** What the advertising network may learn of the user and the phone. */
  setConsent(consent: Record<string, boolean>): Promise<void>
  /** Whether an advertisement covers the app while it starts. */
  setSplash(options: { shows: boolean }): Promise<void>
  load(options: { slot: string }): Promise<Advertisement>
  open(options: { id: string }): Promise<void>
}

const plugin = () => shellPlugin<Advertising>('Advertising')

/** Nobody misses one that fails. */
const failed = (error: unknown) => void $showErrorLog('no advertisement', String(error))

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
    failed(error)
  }
}

/** An advertisement for the slot, if there is one. */
export const loadAdvertisement = async (slot: string) => plugin()?.load({ slot }).catch(failed)

export const openAdvertisement = ({ id }: Advertisement) => void plugin()?.open({ id }).catch(failed)
