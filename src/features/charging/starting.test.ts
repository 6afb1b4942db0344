import { expect, test, vi } from 'vitest'
import { noAnswer, type Answer } from '@/request'
import { openUnconfirmedOrder, startCharge } from './starting'

const server = vi.hoisted(() => ({ ask: vi.fn<(path: string) => Promise<Partial<Answer>>>() }))
const opened = vi.hoisted(() => vi.fn())
vi.mock('@/request', async (original) => ({
  ...(await original<object>()),
  request: server.ask,
  load: server.ask,
}))
vi.mock('@/navigation', async (original) => ({ ...(await original<object>()), openPage: opened }))

const start = (port: number) => startCharge({ payInfo: {}, devSn: '417', port, hours: 0, carNo: '' })
const running = (...ports: number[]) => ({
  code: 0,
  data: { list: ports.map((port) => ({ id: `order ${port}`, devSn: 417, port })) },
})

test('an unconfirmed charge must be found before another can start', async () => {
  server.ask.mockResolvedValueOnce({ code: 0, data: { order: { id: 'order 1' } } })
  await start(1)
  expect(await openUnconfirmedOrder(() => true)).toBe(false)

  server.ask.mockResolvedValueOnce({ code: noAnswer })
  await start(2)
  server.ask.mockResolvedValueOnce({ code: 5 })
  expect(await openUnconfirmedOrder(() => true)).toBe(true)
  server.ask.mockResolvedValue(running(1, 2))
  expect(await openUnconfirmedOrder(() => false)).toBe(true)
  expect(opened).not.toHaveBeenCalled()
  expect(await openUnconfirmedOrder(() => true)).toBe(true)
  expect(opened.mock.lastCall![1]).toEqual({ id: 'order 2' })
  // The user has seen this order now, so another charge may start.
  expect(await openUnconfirmedOrder(() => true)).toBe(false)
})

test('starting again at the same port sends no second request until the first is answered', async () => {
  server.ask.mockReset()
  server.ask.mockResolvedValue({ code: 5 })
  await Promise.all([start(3), start(3), start(4)])
  expect(server.ask).toHaveBeenCalledTimes(2)
  await start(3)
  expect(server.ask).toHaveBeenCalledTimes(3)
})

test('while the charger still starts one charge, the user can start another at the next socket', async () => {
  server.ask.mockReturnValueOnce(new Promise(() => {}))
  void start(5)
  server.ask.mockResolvedValue(running(5))
  expect(await openUnconfirmedOrder(() => true)).toBe(false)
})
