import { expect, test } from 'vitest'
import { bytes, hex } from '@/platform/bytes'
import { openFrame, pieces, readReply, type DoorKeys } from './frames'

const devKey = '00112233445566778899AABBCCDDEEFF'
const key = '3322110077665544bbaa9988ffeeddcc'
const appEkey = `${'0'.repeat(54)}0305419896123456`

test.each<[DoorKeys, string]>([
  [{ appEkey, devKey, keyType: 1 }, `ac0105${key}`],
  [{ appEkey, devKey, keyType: '2' }, `ac0217${key}12345678`],
  // 305419896123456 is 0x115c5fbaeb840.
  [{ appEkey, devKey, ekeyType: 3 }, `ac021b${key}${(305419896123456).toString(16).padStart(16, '0')}`],
  [{ appEkey, devKey, keyType: 4, ekey: 'AC01' }, 'ac01'],
  [{ appEkey, keyType: 1, miniEkey: 'AC02' }, 'ac02'],
  [{ appEkey, devKey: `${devKey}0102`, keyType: 1 }, `ac0105${key}`],
])('builds the opening frame from the keys %o', (keys, frame) => {
  expect(hex(openFrame(keys))).toBe(frame)
})

test.each([
  [1, [20]],
  [10, [20]],
  [11, [11]],
  [19, [19]],
  [20, [20]],
  [23, [20, 3]],
  [45, [20, 20]],
])('cuts a frame of %i bytes into pieces of %o', (length, sizes) => {
  const sent = pieces(new Uint8Array(length).fill(7))
  expect(sent.map((piece) => piece.length)).toEqual(sizes)
  expect(sent[0]![0]).toBe(7)
  if (length <= 10) expect(hex(sent[0]!.slice(length))).toBe('00'.repeat(20 - length))
})

test.each([
  ['c8', 'ac01c8', true],
  ['01c8', 'ac0105', true],
  ['0c80', 'ac0105', false],
  ['c7', 'ac0105', false],
  ['01c8', 'ac01c8', undefined],
  ['ac01', 'ac0105', undefined],
  ['', 'ac0105', undefined],
  ['c80000000000', 'ac0105', undefined],
])('the reply %s to the frame %s means that the door has opened: %s', (value, frame, opened) => {
  expect(readReply(bytes.fromHex(value), bytes.fromHex(frame))).toBe(opened)
})
