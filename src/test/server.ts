import { vi } from 'vitest'
import { answer } from '../../server/answer'
import { resetState, state } from '../../server/state'

/**
 * Answers the test's requests with the stand-in server, in its initial state. `asked` lists the requested paths in
 * order; `offline` cuts the connection.
 */
export function startServer() {
  resetState()
  const server = { asked: [] as string[], offline: false, state }
  vi.stubGlobal('fetch', async (address: string, { method, headers, body }: RequestInit) => {
    const url = new URL(address, 'http://server')
    if (server.offline) throw new TypeError('no connection')
    server.asked.push(url.pathname)
    return (await answer(new Request(url, { method, headers, body })))!
  })
  return server
}
