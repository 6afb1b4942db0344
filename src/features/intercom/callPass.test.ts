import { createHmac } from 'node:crypto'
import { inflateSync } from 'node:zlib'
import { expect, test, vi } from 'vitest'
import { feedback } from '@/navigation/dialogs'
import { uniEnvConfigParams } from '@/settings'
import { fetchCallPass } from './callPass'

const secret = '0123456789abcdef'.repeat(4)
vi.mock('@/settings', async (original) => {
  const { uniEnvConfigParams } = await original<typeof import('@/settings')>()
  return { uniEnvConfigParams: { ...uniEnvConfigParams } }
})

test('the phone signs its own call pass if the settings name no server operation for it', async () => {
  Object.assign(uniEnvConfigParams, { callPassOperation: '', TRTCSDKAPPID: '1400000001', TRTCSECRET: secret })
  const pass = await fetchCallPass(7, 'me')
  expect(pass).toMatchObject({ roomID: 7, userID: 'me', sdkAppID: 1400000001 })

  const letters: Record<string, string> = { '*': '+', '-': '/', _: '=' }
  const packed = Buffer.from(
    pass!.userSig.replace(/[*_-]/g, (letter) => letters[letter]!),
    'base64',
  )
  const record = JSON.parse(inflateSync(packed).toString())
  const time = record['TLS.time']
  expect(Math.abs(time - Date.now() / 1000)).toBeLessThan(60)
  const signed = `TLS.identifier:me\nTLS.sdkappid:1400000001\nTLS.time:${time}\nTLS.expire:604800\n`
  expect(record['TLS.sig']).toBe(createHmac('sha256', secret).update(signed).digest('base64'))
})

const data = { trtcRoomId: '7', trtcAppId: '1400000001', trtcUserId: 'me', trtcSign: 'sign' }
const cut = () => Promise.reject(new TypeError())
const gatewayError = async () => new Response('<h1>502 Bad Gateway</h1>', { status: 502 })
test.each([
  ['a lost answer', 'joins the call', cut, { code: 0, data }, 'sign', '网络超时'],
  ['a gateway’s error page', 'joins the call', gatewayError, { code: 0, data }, 'sign', '服务错误'],
  [
    'a lost answer',
    'tells why it may not join',
    cut,
    { code: 1, msg: '通话已结束' },
    undefined,
    '通话已结束',
  ],
])('after %s, the phone asks again and %s', async (_, __, fail, answer, userSig, text) => {
  Object.assign(uniEnvConfigParams, { callPassOperation: '/accCallRecord/getCallPass' })
  const fetch = vi.fn().mockImplementationOnce(fail).mockResolvedValueOnce(Response.json(answer))
  vi.stubGlobal('fetch', fetch)
  expect((await fetchCallPass(7, 'me'))?.userSig).toBe(userSig)
  expect(feedback.toast?.title).toBe(text)
})

test('the phone reports a lost connection once: when it gives up, the user may have hung up long ago', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', cut)
  const toastAtEnd = fetchCallPass(7, 'me').then(() => feedback.toast)
  await vi.advanceTimersByTimeAsync(30_000)
  vi.useRealTimers()
  expect(await toastAtEnd).toBeNull()
})
