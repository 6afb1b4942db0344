import { vi } from 'vitest'
import { store } from '@/platform/storage'
import type { UserRecord } from '@/records'
import { answer, readAsk } from '../../server/answer'
import type { Ask, Reply } from '../../server/reply'
import { resetState, state } from '../../server/state'

type Respond = (ask: Omit<Ask, 'user'>) => Partial<Reply> | Promise<Partial<Reply>>

interface Rule {
  part: string
  until?: Promise<void>
  /** Keeps the request from the stand-in server. */
  respond?: Respond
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

  const rules = new Set<Rule>()
  function add(rule: Rule) {
    rules.add(rule)
    return () => void rules.delete(rule)
  }
  const server = {
    state,
    /** The requested paths in order. */
    asked: [] as string[],
    /** Cuts the connection. */
    offline: false,

    // These four concern all requests whose address contains `part`, until the test calls the returned function. If they
    // contradict each other, the latest wins.
    answer: (part: string, reply: Partial<Reply> | Respond) =>
      add({ part, isLost: false, respond: typeof reply === 'function' ? reply : () => reply }),
    refuse: (part: string, msg = '系统繁忙') => server.answer(part, { code: 1, msg }),
    /** Loses the answers or, unless the requests arrive, the requests themselves. */
    lose: (part: string, arrives = true) =>
      add({ part, isLost: true, respond: arrives ? undefined : () => ({}) }),
    hold(part: string) {
      let release!: () => void
      const end = add({ part, until: new Promise((resolve) => (release = resolve)) })
      return () => {
        end()
        release()
      }
    },
  }

  vi.stubGlobal('fetch', async (address: string, { method, headers, body }: RequestInit) => {
    const url = new URL(address, 'http://server')
    const matching = [...rules].filter(({ part }) => address.includes(part))
    const { until, respond, isLost }: Partial<Rule> = Object.assign({}, ...matching)
    if (server.offline) throw new TypeError('no connection')
    server.asked.push(url.pathname)
    await until
    const request = new Request(url, { method, headers, body })
    const response = respond
      ? Response.json(await respond(await readAsk(request, url)))
      : await answer(request)
    if (isLost) throw new TypeError('no connection')
    return response!
  })
  return server
}
