import { beforeEach, expect, test } from 'vitest'
import { readStored, removeStored } from '@/platform/storage'
import { readCall } from './incomingCall'

const ago = (time: number) => String(Date.now() - time)
beforeEach(() => removeStored('77'))

test.each([
  ['rings for a minute', { roomID: '77', createTime: ago(59000) }, false],
  ['is over after that', { roomID: '77', createTime: ago(60100) }, true],
  ['rings without a time', { roomID: '77' }, false],
  ['needs a room', { createTime: ago(0) }, true],
  ['needs a room of its own', { roomID: '0', createTime: ago(0) }, true],
  ["doesn't touch other records", { roomID: 'userInfo', createTime: ago(0) }, true],
])('a call %s', (_, query, isOver) => {
  expect(readCall(query).isOver()).toBe(isOver)
})

test('a call that was dealt with never rings again; the next one from the same room does', () => {
  const createTime = ago(100)
  readCall({ roomID: '77', createTime }).setHandled()
  expect(readStored('77')).toBe(createTime)
  expect(readCall({ roomID: '77', createTime }).isOver()).toBe(true)
  expect(readCall({ roomID: '77', createTime: ago(0) }).isOver()).toBe(false)
})
