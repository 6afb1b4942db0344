import { expect, test, vi } from 'vitest'
import * as navigation from '@/navigation'
import { noAnswer, notSignedIn } from '@/request'
import { $getHomePageData } from './homeData'

test('returns the server’s home data, and rejects with any other answer', async () => {
  vi.spyOn(navigation, 'restartAt').mockResolvedValue(true)
  const server = vi.fn<typeof fetch>()
  vi.stubGlobal('fetch', server)
  server.mockResolvedValueOnce(Response.json({ code: 0, msg: '', data: { permList: ['wy:repairs'] } }))
  expect(await $getHomePageData(201)).toEqual({ permList: ['wy:repairs'] })
  server.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await expect($getHomePageData()).rejects.toMatchObject({ code: noAnswer })
  server.mockResolvedValueOnce(Response.json({ code: notSignedIn, msg: '登录已过期' }))
  await expect($getHomePageData()).rejects.toMatchObject({ code: notSignedIn })
})
