import { $showLog } from './log'
import { inShell, phoneSystem, simulatesPhone } from './shell'

export interface AdapterFailure {
  /** 10000: the app may not use Bluetooth; 10001: Bluetooth is off; 10002: a browser, which can't search for doors. */
  errCode: number
  errMsg: string
}

/** On an iPhone, initializing again would cut off open connections and `watchAdapter`. */
let isOpen = false

/** Opens the phone's Bluetooth adapter. Returns the reason if that fails. */
export async function openAdapter(): Promise<AdapterFailure | undefined> {
  if (simulatesPhone) {
    const { simulatedDoors } = await import('./simulatedDoors')
    return simulatedDoors.bluetoothOn ? undefined : { errCode: 10001, errMsg: 'Bluetooth is off' }
  }
  if (!inShell) return { errCode: 10002, errMsg: 'no Bluetooth in a browser' }
  const { BleClient } = await import('@capacitor-community/bluetooth-le')
  try {
    if (!isOpen) await BleClient.initialize()
    isOpen = true
    if (await BleClient.isEnabled()) return
  } catch (error) {
    return { errCode: 10000, errMsg: (error as Error).message }
  }
  return { errCode: 10001, errMsg: 'Bluetooth is off' }
}

/** Asks the user to switch Bluetooth on. Returns false where only the phone's settings can do that. */
export async function askToSwitchOnAdapter(): Promise<boolean> {
  if (simulatesPhone) {
    const { simulatedDoors } = await import('./simulatedDoors')
    return (simulatedDoors.bluetoothOn = true)
  }
  if (phoneSystem !== 'android') return false
  const { BleClient } = await import('@capacitor-community/bluetooth-le')
  await BleClient.requestEnable().catch(() => $showLog('Bluetooth stays off'))
  return true
}

/** Reports each time Bluetooth is switched on or off. Returns a function that stops the reports. */
export function watchAdapter(onChange: (isOn: boolean) => void) {
  if (!inShell) return () => {}
  const client = import('@capacitor-community/bluetooth-le').then(async ({ BleClient }) => {
    // The phone reports this only to apps that have opened the adapter.
    if ((await openAdapter())?.errCode === 10000) return
    await BleClient.startEnabledNotifications(onChange)
    return BleClient
  })
  return async () => (await client)?.stopEnabledNotifications()
}
