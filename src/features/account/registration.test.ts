import { expect, test, vi } from 'vitest'
import { noAnswer } from '@/request'
import { startServer } from '@/test/server'
import { register } from './registration'

test.each([
  ['the account stands', { phone: '13911112222' }, true, 0],
  ['the account stands', { email: 'new@hestrel.example' }, true, 0],
  ['the server takes no more requests', { phone: '13911112222' }, false, noAnswer],
  ['the server takes no more requests', { email: 'new@hestrel.example' }, false, noAnswer],
])('after a lost answer, %s: %j', async (_, account, arrives, code) => {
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
