import { vi } from 'vitest'
import { store } from '@/platform/storage'
import type { UserRecord } from '@/records'
import { answer } from '../../server/answer'
import { resetState, state } from '../../server/state'

interface Fault {
  until?: Promise<void>
  isUnsent?: boolean
  refusal?: string
  isLost?: boolean
}

/**
 * Answers the test's requests with the stand-in server, in its initial state. With a `userId`, this sample person is
 * signed in, and `user` adds to their record.
 */
export function startServer(userId?: '1001' | '1002', user?: UserRecord) {
  resetState()
  if (userId) {
    state.people.find(({ id }) => id === userId)!.accessToken = 'token'
    store('userInfo', { id: userId, accessToken: 'token', ...user })
  }

  const faults = new Map<string, Fault>()
  function add(part: string, fault: Fault) {
    faults.set(part, fault)
    return () => void faults.delete(part)
  }
  const server = {
    state,
    /** The requested paths in order. */
    asked: [] as string[],
    /** Cuts the connection. */
    offline: false,

    // These three concern all requests whose address contains `part`, until the test calls the returned function.
    /** Loses the answers or, unless the requests arrive, the requests themselves. */
    lose: (part: string, arrives = true) => add(part, arrives ? { isLost: true } : { isUnsent: true }),
    refuse: (part: string, refusal = '系统繁忙') => add(part, { refusal }),
    hold(part: string) {
      let release!: () => void
      const end = add(part, { until: new Promise((resolve) => (release = resolve)) })
      return () => {
        end()
        release()
      }
    },
  }

  vi.stubGlobal('fetch', async (address: string, { method, headers, body }: RequestInit) => {
    const url = new URL(address, 'http://server')
    const fault = [...faults].find(([part]) => address.includes(part))?.[1]
    if (fault?.until) await fault.until
    if (server.offline) throw new TypeError('no connection')
    server.asked.push(url.pathname)
    if (fault?.refusal) return Response.json({ code: 1, msg: fault.refusal })
    const response = fault?.isUnsent ? undefined : await answer(new Request(url, { method, headers, body }))
    if (fault?.isUnsent || fault?.isLost) throw new TypeError('no connection')
    return response!
  })
  return server
}
