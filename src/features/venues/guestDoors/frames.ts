// The data between the phone and a door device: the frame that opens the door, and the device's reply.
import { bytes } from '@/platform/bytes'

/** What opens one door: a ready-made frame, or the keys to build it from. */
export interface DoorKeys {
  /** The ready-made frame in hexadecimal digits; `miniEkey` if it is absent. */
  ekey?: string
  miniEkey?: string
  appEkey?: string
  keyType?: number | string
  ekeyType?: number | string
  /** 16 bytes in hexadecimal digits. */
  devKey?: string
}

/** By key type: how the frame begins, how many digits of `appEkey` are the key number, and its size in bytes. */
const layouts: Record<string, { opening: string; digits: number; size: number }> = {
  1: { opening: 'AC0105', digits: 0, size: 0 },
  2: { opening: 'AC0217', digits: 10, size: 4 },
  3: { opening: 'AC021B', digits: 16, size: 8 },
}
const keyNumberAt = 54

/** The device expects its key as four 32-bit numbers, each with the lowest byte first. */
export function reorderKey(devKey: string) {
  const key = bytes.fromHex(devKey)
  const numbers = Array.from({ length: Math.floor(key.length / 4) }, (_, at) => key.slice(at * 4, at * 4 + 4))
  return bytes.join(...numbers.map((number) => number.reverse()))
}

/** The bytes of a decimal number, the highest first. */
function keyNumber(decimal: string, size: number) {
  const number = new DataView(new ArrayBuffer(8))
  number.setBigUint64(0, BigInt(decimal.replace(/\D/g, '')))
  return new Uint8Array(number.buffer).slice(8 - size)
}

export function openFrame({ ekey, miniEkey, appEkey, keyType, ekeyType, devKey }: DoorKeys) {
  const layout = layouts[keyType || ekeyType || '']
  if (!appEkey || !devKey || !layout) return bytes.fromHex(ekey || miniEkey || '')
  const { opening, digits, size } = layout
  const decimal = appEkey.slice(keyNumberAt, keyNumberAt + digits)
  return bytes.join(bytes.fromHex(opening), reorderKey(devKey), keyNumber(decimal, size))
}

const pieceSize = 20

/** Cuts a frame into one or two writes. Up to 10 bytes are padded to 20, and bytes after the 40th are dropped. */
export function pieces(frame: Uint8Array) {
  const all = frame.length > 10 ? frame : bytes.join(frame, new Uint8Array(pieceSize - frame.length))
  return [all.slice(0, pieceSize), all.slice(pieceSize, 2 * pieceSize)].filter((piece) => piece.length)
}

const openMark = 0xc8
const longestReply = 5

export const isEcho = (value: Uint8Array, frame: Uint8Array) =>
  frame.some((_, at) => value.every((byte, step) => byte === frame[at + step]))

/** Whether the door opened; `undefined` if the value is no reply, as devices also echo parts of the frame. */
export function readReply(value: Uint8Array, frame: Uint8Array): boolean | undefined {
  if (value.length === 1 && value[0] === openMark) return true
  if (!value.length || value.length > longestReply) return
  return isEcho(value, frame) ? undefined : value.includes(openMark)
}
