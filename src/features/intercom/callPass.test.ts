import { createHmac } from 'node:crypto'
import { inflateSync } from 'node:zlib'
import { expect, test, vi } from 'vitest'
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
