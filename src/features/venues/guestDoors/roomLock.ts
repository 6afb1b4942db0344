// Talks to the lock of a room that was booked online. The lock reads the guest's identity card, which then opens the
// door during the stay.
import { connectDevice } from '@/platform/bluetooth'
import { openAdapter } from '@/platform/bluetoothAdapter'
import { bytes } from '@/platform/bytes'
import { simulatesPhone } from '@/platform/shell'
import { wait } from '@/platform/wait'
import { exchange, phoneFailure, type Protocol, type Result } from './conversation'
import { isEcho, reorderKey } from './frames'

export interface RoomLock {
  /** The phone's own id for the lock. */
  deviceId: string
  /** 16 bytes in hexadecimal digits. */
  devKey: string
}

export interface LockGuest {
  /** In hexadecimal digits, as `id` is. */
  certNoEncode: string
  id: string
  /** The stay, from and to: "YYYY-MM-DD HH:mm:ss". */
  accStartdatetime: string
  accEnddatetime: string
}

const command = (opening: string, { devKey }: RoomLock, ...fields: Uint8Array[]) =>
  bytes.join(bytes.fromHex(opening), reorderKey(devKey), ...fields)

/** The lock takes whole hours: "2024-05-17 13:45:00" becomes "24051713". */
const hourText = (moment: string) => bytes.fromUtf8(moment.replace(/[-:\s]/g, '').slice(2, 10))

export const lockFrames = {
  checkCard: (lock: RoomLock, certNoEncode: string) => command('AC1053', lock, bytes.fromHex(certNoEncode)),
  /** The protocol gives this frame the length byte 18 (0x12), although it has 19 bytes. */
  cardResult: (lock: RoomLock) => command('AC1112', lock),
  authorise: (lock: RoomLock) => command('AC1413', lock),
  setClock(lock: RoomLock) {
    const now = new Date()
    const date = [now.getFullYear() % 100, now.getMonth() + 1, now.getDate()]
    const time = [now.getHours(), now.getMinutes(), now.getSeconds(), now.getDay()]
    return command('AC131A', lock, Uint8Array.from([...date, ...time]))
  },
  addGuest: (lock: RoomLock, { certNoEncode, id, accStartdatetime, accEnddatetime }: LockGuest) =>
    command(
      'AC1267',
      lock,
      bytes.fromHex(certNoEncode + id),
      hourText(accStartdatetime),
      hourText(accEnddatetime),
    ),
}

/** Error code: the lock has no result yet. */
export const notYet = 1000

const pieceSize = 20
const lockProtocol: Protocol = {
  split: (frame) =>
    Array.from({ length: Math.ceil(frame.length / pieceSize) }, (_, at) =>
      frame.slice(at * pieceSize, (at + 1) * pieceSize),
    ),
  /** The maker hasn't documented the lock's replies yet. Until then, none of them counts as a success. */
  parseReply: (value, frame) =>
    isEcho(value, frame) ? undefined : { errCode: 100, errMsg: '无法识别门锁的应答' },
}

const timeLimit = 10_000

/** Sends one of the frames above. Resolves with a failure if the connection is lost or the lock stays silent. */
export async function sendToLock({ deviceId }: RoomLock, frame: Uint8Array): Promise<Result> {
  if (simulatesPhone) return (await import('@/platform/simulatedLock')).simulatedLock.answer(frame)
  if (await openAdapter()) return { errCode: 12, errMsg: '初始化蓝牙失败，请打开手机蓝牙' }
  const connecting = connectDevice(deviceId.toUpperCase())
  const talk = connecting.then((connection) => exchange(connection, frame, lockProtocol))
  const result = await Promise.race([
    talk.catch((error: unknown) => phoneFailure(error, 'createBLEConnection fail')),
    wait(timeLimit).then(() => ({ errCode: 15, errMsg: '设备没响应，请重试' })),
  ])
  void connecting.then(({ disconnect }) => disconnect()).catch(() => {})
  return result
}
