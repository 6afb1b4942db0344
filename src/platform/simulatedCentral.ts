// Simulates the phone's Bluetooth in a browser: the simulated doors advertise, receive frames and reply.
import type { BleClientInterface, ScanResult } from '@capacitor-community/bluetooth-le'
import { simulatedDoors } from './simulatedDoors'

const id = (short: string) => `0000${short}-0000-1000-8000-00805f9b34fb`
const advertised = id('fef5')
const service = id('ffe0')
const replies = id('878b')
const commands = id('878c')

/** The lengths of the frames that arrive in two pieces, by kind. */
const lengths: Record<number, number> = { 0x17: 23, 0x1b: 27 }

interface Connection {
  received: number[]
  hear?: (value: DataView) => void
  lose?: (deviceId: string) => void
}

const connections = new Map<string, Connection>()

const view = (...bytes: number[]) => new DataView(Uint8Array.from(bytes).buffer)

/** Decides how a door answers a complete frame: with these values, or with a lost connection. */
export const doorReply = {
  give: (_frame: number[]): number[][] | 'lost' => [[0xc8]],
}

let scan: ReturnType<typeof setInterval> | undefined

type Central = Pick<
  BleClientInterface,
  | 'requestLEScan'
  | 'stopLEScan'
  | 'connect'
  | 'disconnect'
  | 'getServices'
  | 'startNotifications'
  | 'write'
  | 'read'
>

/** A door's id is its serial number with a "D" in front. */
export const simulatedCentral = {
  async requestLEScan(_, tell) {
    const advertise = () => {
      for (const [devSn, rssi] of Object.entries(simulatedDoors.near)) {
        const device = { deviceId: `D${devSn}`, name: `DOOR-${devSn}` }
        tell({ device, rssi, uuids: [advertised] } as ScanResult)
      }
    }
    scan = setInterval(advertise, 200)
  },
  async stopLEScan() {
    clearInterval(scan)
  },
  async connect(deviceId, lose) {
    const isHeard = simulatedDoors.bluetoothOn && simulatedDoors.near[deviceId.slice(1)] !== undefined
    if (!isHeard) throw new Error('no such device')
    connections.set(deviceId, { received: [], lose })
  },
  async disconnect(deviceId) {
    connections.get(deviceId)?.lose?.(deviceId)
    connections.delete(deviceId)
  },
  async getServices() {
    const properties = {} as never
    const characteristics = [replies, commands].map((uuid) => ({ uuid, properties, descriptors: [] }))
    return [{ uuid: service, characteristics }]
  },
  async startNotifications(deviceId, _service, _characteristic, hear) {
    connections.get(deviceId)!.hear = hear
  },
  async write(deviceId, _service, _characteristic, value) {
    const connection = connections.get(deviceId)!
    const { received } = connection
    received.push(...new Uint8Array(value.buffer as ArrayBuffer, value.byteOffset, value.byteLength))
    if (received.length < (lengths[received[2]!] ?? 0)) return
    const reply = doorReply.give(received)
    if (reply === 'lost') await this.disconnect(deviceId)
    else for (const bytes of reply) connection.hear?.(view(...bytes))
  },
  async read(deviceId) {
    return view(...connections.get(deviceId)!.received.slice(0, 20))
  },
} as Central
