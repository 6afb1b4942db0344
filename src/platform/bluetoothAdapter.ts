import { $showLog } from './log'
import { inShell, phoneSystem, simulatesPhone } from './shell'

export interface AdapterFailure {
  /** 10000: the app may not use Bluetooth; 10001: it is off; 10002: a browser, which can't look for doors. */
  errCode: number
  errMsg: string
}

/** Another opening would take the adapter from those on an iPhone who watch it or talk over it. */
let isOpen = false

/** Opens the phone's Bluetooth adapter; gives the failure when it can't be opened. */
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

/** Asks the user to let the phone switch Bluetooth on. False where only the phone's settings can. */
export async function switchOnAdapter(): Promise<boolean> {
  if (simulatesPhone) {
    const { simulatedDoors } = await import('./simulatedDoors')
    return (simulatedDoors.bluetoothOn = true)
  }
  if (phoneSystem !== 'android') return false
  const { BleClient } = await import('@capacitor-community/bluetooth-le')
  await BleClient.requestEnable().catch(() => $showLog('Bluetooth stays off'))
  return true
}

/** Tells of each change between on and off, until the function that it gives is called. */
export function watchAdapter(tell: (isOn: boolean) => void) {
  if (!inShell) return () => {}
  const client = import('@capacitor-community/bluetooth-le').then(async ({ BleClient }) => {
    // The phone tells only an app that has opened the adapter.
    if ((await openAdapter())?.errCode === 10000) return
    await BleClient.startEnabledNotifications(tell)
    return BleClient
  })
  return async () => (await client)?.stopEnabledNotifications()
}
