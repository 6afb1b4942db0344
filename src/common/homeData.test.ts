import { expect, test, vi } from 'vitest'
import * as navigation from '@/navigation'
import { store } from '@/platform/storage'
import { noAnswer, notSignedIn } from '@/request'
import { startServer } from '@/test/server'
import { $getHomePageData } from './homeData'

test('returns the server’s home data, and rejects with any other answer', async () => {
  vi.spyOn(navigation, 'restartAt').mockResolvedValue(true)
  const server = startServer('1001')
  expect(await $getHomePageData(201)).toMatchObject({ currentCommunity: { id: '201' } })
  const reconnect = server.lose('')
  await expect($getHomePageData()).rejects.toMatchObject({ code: noAnswer })
  reconnect()
  store('userInfo', { accessToken: 'expired' })
  await expect($getHomePageData()).rejects.toMatchObject({ code: notSignedIn })
})
