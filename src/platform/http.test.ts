import { expect, test, vi } from 'vitest'
import { sendHttp } from './http'

test.each([
  ['a short text', 100, 10],
  ['a photo', 200_000, 60],
])('a request with %s (%i characters) times out after %i seconds', async (_, letters, seconds) => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const isOver = vi.fn<() => void>()
  sendHttp({ address: '/add', method: 'POST', params: { field: 'a'.repeat(letters) } }).catch(isOver)
  await vi.advanceTimersByTimeAsync(seconds * 1000 - 1)
  expect(isOver).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(isOver).toHaveBeenCalled()
  vi.useRealTimers()
})

test.each([
  ['{"data":{"list":[null,{"id":1},null]}}', { data: { list: [{ id: 1 }] } }],
  ['{"data":[{"ports":[ null ]}]}', { data: [{ ports: [] }] }],
  ['{"data":[1,null,3]}', { data: [1, null, 3] }],
])('drops nulls from lists of records, but not from lists of plain values: %s', async (text, body) => {
  vi.stubGlobal('fetch', async () => new Response(text))
  expect(await sendHttp({ address: '/list' })).toEqual({ status: 200, body })
})
