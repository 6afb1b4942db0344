import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { readStored, store } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import OwnQrCodeCard from './components/OwnQrCodeCard.vue'
import { loadOwnQrCode } from './ownQrCode'

let server: ReturnType<typeof startServer>

beforeEach(() => {
  server = startServer('1001')
})
afterEach(() => void vi.useRealTimers())

test.each([
  ['used while it is valid', 50_000, 60_000, true],
  ['replaced after it has expired', 61_000, 60_000, false],
  ['used if it never expires', 10 ** 9, undefined, true],
])('a stored QR code is %s', async (_, age, expirationTime, serves) => {
  store('personalCodeData', { qrCode: 'kept', oldTime: Date.now() - age, expirationTime })
  expect((await loadOwnQrCode()) === 'kept').toBe(serves)
  expect(readStored<{ qrCode: string }>('personalCodeData')!.qrCode === 'kept').toBe(serves)
})

test('an expired QR code is not shown when the server is out of reach', async () => {
  store('personalCodeData', { qrCode: 'kept', oldTime: 0, expirationTime: 60_000 })
  server.offline = true
  expect(await loadOwnQrCode()).toBeUndefined()
})

test('a QR code that expires while it is shown is replaced', async () => {
  vi.useFakeTimers()
  store('personalCodeData', { qrCode: 'kept', oldTime: Date.now(), expirationTime: 60_000 })
  store('isShowQrCode', true)
  const page = await openAsPage(OwnQrCodeCard)
  await vi.advanceTimersByTimeAsync(50_000)
  expect(page.get('.door-pass img').attributes('src')).toBe('kept')
  await vi.advanceTimersByTimeAsync(20_000)
  expect(page.get('.door-pass img').attributes('src')).toMatch(/^data:image/)
})

test('an expired QR code disappears before the server has sent a new one', async () => {
  vi.useFakeTimers()
  store('personalCodeData', { qrCode: 'kept', oldTime: Date.now(), expirationTime: 60_000 })
  store('isShowQrCode', true)
  const page = await openAsPage(OwnQrCodeCard)
  server.hold('getPersonalPasscode')
  await vi.advanceTimersByTimeAsync(70_000)
  expect(page.find('.door-pass').exists()).toBe(false)
})
