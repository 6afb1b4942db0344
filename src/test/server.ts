import { vi } from 'vitest'
import { answer } from '../../server/answer'
import { store } from '@/platform/storage'
import type { UserRecord } from '@/records'
import { resetState, state } from '../../server/state'

/**
 * Answers the test's requests with the stand-in server, in its initial state. `asked` lists the requested paths in
 * order; `offline` cuts the connection. With an `id`, this sample person is signed in, and `user` adds to their record.
 */
export function startServer(id?: '1001' | '1002', user?: UserRecord) {
  resetState()
  if (id) {
    state.people.find((person) => person.id === id)!.accessToken = 'token'
    store('userInfo', { id, accessToken: 'token', ...user })
  }
  const server = { asked: [] as string[], offline: false, state }
  vi.stubGlobal('fetch', async (address: string, { method, headers, body }: RequestInit) => {
    const url = new URL(address, 'http://server')
    if (server.offline) throw new TypeError('no connection')
    server.asked.push(url.pathname)
    return (await answer(new Request(url, { method, headers, body })))!
  })
  return server
}
