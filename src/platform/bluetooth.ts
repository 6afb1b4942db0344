// Devices over Bluetooth Low Energy. Call `openAdapter` first.
import { $showErrorLog } from './log'
import { simulatesPhone } from './shell'
import { wait } from './wait'

const client = async () =>
  simulatesPhone
    ? (await import('./simulatedCentral')).simulatedCentral
    : (await import('@capacitor-community/bluetooth-le')).BleClient

export interface NearbyDevice {
  /** The phone's own id for the device. On iOS, every phone has a different one. */
  deviceId: string
  name: string
  /** The name that the device advertises now; `name` may be an older one that the phone remembers. */
  localName: string
  /** Signal strength in dBm. */
  RSSI: number
  /** The ids of the services that the device advertises. */
  services: string[]
}

/** Scans for `duration` ms. Returns each device once, with its latest values. */
export async function scanNearby(duration: number): Promise<NearbyDevice[]> {
  const ble = await client()
  const devices = new Map<string, NearbyDevice>()
  await ble.requestLEScan({ allowDuplicates: true }, ({ device, localName, rssi, uuids }) => {
    const before = devices.get(device.deviceId)
    devices.set(device.deviceId, {
      deviceId: device.deviceId,
      name: device.name || before?.name || '',
      localName: localName || before?.localName || '',
      RSSI: rssi ?? before?.RSSI ?? 127,
      services: uuids?.length ? uuids : (before?.services ?? []),
    })
  })
  await wait(duration)
  await ble.stopLEScan()
  return [...devices.values()]
}

export interface Characteristic {
  service: string
  characteristic: string
}

const bytesOf = ({ buffer, byteOffset, byteLength }: DataView) =>
  new Uint8Array(buffer as ArrayBuffer, byteOffset, byteLength)

/** Connects to a device and reads its services. */
export async function connectDevice(deviceId: string) {
  const ble = await client()
  let end = () => {}
  const ended = new Promise<void>((resolve) => (end = resolve))
  await ble.connect(deviceId, end)
  const services = await ble.getServices(deviceId)
  return {
    /** Resolves when the connection ends. */
    ended,
    characteristics: services.flatMap(({ uuid, characteristics }) =>
      characteristics.map((one): Characteristic => ({ service: uuid, characteristic: one.uuid })),
    ),
    /** Calls `onValue` with each value that the device reports. */
    listen: ({ service, characteristic }: Characteristic, onValue: (value: Uint8Array) => void) =>
      ble.startNotifications(deviceId, service, characteristic, (value) => onValue(bytesOf(value))),
    write: ({ service, characteristic }: Characteristic, value: Uint8Array) =>
      ble.write(
        deviceId,
        service,
        characteristic,
        new DataView(value.buffer, value.byteOffset, value.length),
      ),
    read: async ({ service, characteristic }: Characteristic) =>
      bytesOf(await ble.read(deviceId, service, characteristic)),
    disconnect: () => ble.disconnect(deviceId).catch((error) => $showErrorLog('disconnect', String(error))),
  }
}

export type BluetoothConnection = Awaited<ReturnType<typeof connectDevice>>
