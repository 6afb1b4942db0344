import { beforeEach, expect, test, vi } from 'vitest'
import { sendHttp } from '@/platform/http'
import { readStored, removeStored } from '@/platform/storage'
import { readCall } from './incomingCall'

const ago = (time: number) => String(Date.now() - time)
beforeEach(() => removeStored('77'))

test.each([
  ['rings for a minute', { roomID: '77', createTime: ago(59000) }, false],
  ['stops ringing after a minute', { roomID: '77', createTime: ago(60100) }, true],
  ['rings if its message contains no time', { roomID: '77' }, false],
  ['doesn’t ring without a room number', { createTime: ago(0) }, true],
  ['doesn’t ring with the room number 0', { roomID: '0', createTime: ago(0) }, true],
  ['doesn’t ring if its room isn’t a number', { roomID: 'userInfo', createTime: ago(0) }, true],
])('a call %s', (_, query, isOver) => {
  expect(readCall(query).isOver()).toBe(isOver)
})

test('an answered or rejected call doesn’t ring again, but the next one in its video room does', () => {
  const createTime = ago(100)
  readCall({ roomID: '77', createTime }).setHandled()
  expect(readStored('77')).toBe(createTime)
  expect(readCall({ roomID: '77', createTime }).isOver()).toBe(true)
  expect(readCall({ roomID: '77', createTime: ago(0) }).isOver()).toBe(false)
})

test('a call rings for a minute on a phone whose clock is an hour fast', async () => {
  const hour = 3600_000
  const headers = { date: new Date(Date.now() - hour).toUTCString() }
  vi.stubGlobal('fetch', async () => new Response('{}', { headers }))
  await sendHttp({ address: '/home' })
  expect(readCall({ roomID: '77', createTime: ago(hour + 50_000) }).isOver()).toBe(false)
  expect(readCall({ roomID: '77', createTime: ago(hour + 70_000) }).isOver()).toBe(true)
})
