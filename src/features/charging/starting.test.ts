import { beforeEach, expect, test, vi } from 'vitest'
import { startServer } from '@/test/server'
import { openUnconfirmedOrder, startCharge } from './starting'

const opened = vi.hoisted(() => vi.fn())
vi.mock('@/navigation', async (original) => ({ ...(await original<object>()), openPage: opened }))

let server: ReturnType<typeof startServer>
beforeEach(() => {
  server = startServer('1001')
})

const start = (port: number) => startCharge({ payInfo: {}, devSn: '417', port, hours: 0, carNo: '' })
const list = (...ports: number[]) =>
  server.answer('/chgChargeOrder/app/list', {
    code: 0,
    data: { list: ports.map((port) => ({ id: `order ${port}`, devSn: 417, port })) },
  })

test('an unconfirmed charge must be found before another can start', async () => {
  server.answer('startCharge', { code: 0, data: { order: { id: 'order 1' } } })
  await start(1)
  expect(await openUnconfirmedOrder(() => true)).toBe(false)

  server.lose('startCharge')
  await start(2)
  server.refuse('/chgChargeOrder/app/list')
  expect(await openUnconfirmedOrder(() => true)).toBe(true)
  list(1, 2)
  expect(await openUnconfirmedOrder(() => false)).toBe(true)
  expect(opened).not.toHaveBeenCalled()
  expect(await openUnconfirmedOrder(() => true)).toBe(true)
  expect(opened.mock.lastCall![1]).toEqual({ id: 'order 2' })
  // The user has seen this order now, so another charge may start.
  expect(await openUnconfirmedOrder(() => true)).toBe(false)
})

test('starting again at the same port sends no second request until the first is answered', async () => {
  server.refuse('startCharge')
  await Promise.all([start(3), start(3), start(4)])
  expect(server.asked).toHaveLength(2)
  await start(3)
  expect(server.asked).toHaveLength(3)
})

test('while the charger still starts one charge, the user can start another at the next socket', async () => {
  server.hold('startCharge')
  void start(5)
  list(5)
  expect(await openUnconfirmedOrder(() => true)).toBe(false)
})
