import { expect, test, vi } from 'vitest'
import { noAnswer } from '@/request'
import { startServer } from '@/test/server'
import { register } from './registration'

test.each([
  ['succeeds if the account exists', { phone: '13911112222' }, true, 0],
  ['succeeds if the account exists', { email: 'new@hestrel.example' }, true, 0],
  ['stays unconfirmed if the server refuses the check', { phone: '13911112222' }, false, noAnswer],
  ['stays unconfirmed if the server refuses the check', { email: 'new@hestrel.example' }, false, noAnswer],
])('a registration whose answer is lost %s: %j', async (_, account, arrives, code) => {
  const { state } = startServer()
  state.codes[Object.values(account)[0]!] = Infinity
  const reach = fetch
  const isRegistration = (address: string) => address.split('?')[0]!.endsWith('egister')
  vi.stubGlobal('fetch', async (address: string, init: RequestInit) => {
    if (!arrives && !isRegistration(address)) return Response.json({ code: 429, msg: '请求过于频繁' })
    if (arrives) {
      const answer = await reach(address, init)
      if (!isRegistration(address)) return answer
    }
    throw new TypeError('no connection')
  })
  const passwords = { password: 'Hestrel.9', password2: 'Hestrel.9' }
  const verified = { ...account, verifyCode: '123456', type: '1' as const }
  expect(await register(verified, passwords)).toMatchObject({ code })
})
