import { expect, test } from 'vitest'
import { noAnswer } from '@/request'
import { startServer } from '@/test/server'
import { register } from './registration'

test.each([
  ['succeeds if the account exists', { phone: '13911112222' }, true, 0],
  ['succeeds if the account exists', { email: 'new@hestrel.example' }, true, 0],
  ['stays unconfirmed if the server refuses the check', { phone: '13911112222' }, false, noAnswer],
  ['stays unconfirmed if the server refuses the check', { email: 'new@hestrel.example' }, false, noAnswer],
])('a registration whose answer is lost %s: %j', async (_, account, arrives, code) => {
  const server = startServer()
  server.state.codes[Object.values(account)[0]!] = Infinity
  if (!arrives) server.refuse('', '请求过于频繁')
  server.lose('egister', arrives)
  const passwords = { password: 'Hestrel.9', password2: 'Hestrel.9' }
  const verified = { ...account, verifyCode: '123456', type: '1' as const }
  expect(await register(verified, passwords)).toMatchObject({ code })
})
