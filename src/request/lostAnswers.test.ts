import { afterEach, expect, test, vi } from 'vitest'
import * as navigation from '@/navigation'
import { $editAppInfo } from '@/records'
import { request, isOffline, noAnswer, reloadMissedData, recoverIfLost } from '.'

afterEach(() => void vi.useRealTimers())

test('a page that missed an answer reloads once when the phone is back online', async () => {
  const refresh = vi.spyOn(navigation, 'refreshCurrentPage').mockResolvedValue([])
  vi.stubGlobal('fetch', async () => Promise.reject(new TypeError('no connection')))
  navigation.stack.push({ path: '/a', route: {} } as never)
  await request('/a/app/b')
  vi.useFakeTimers()
  const comeBack = (next: 'none' | 'wifi') => {
    reloadMissedData()
    $editAppInfo('networkType', next)
    vi.advanceTimersByTime(1000)
    return refresh.mock.calls.length
  }
  navigation.stack.push({ path: '/b', route: {} } as never)
  expect(comeBack('wifi')).toBe(0)
  navigation.stack.pop()
  expect([comeBack('none'), comeBack('wifi'), comeBack('wifi')]).toEqual([0, 1, 1])
  navigation.stack.pop()
})

test('once a lost connection is back, the app checks whether the server has received the request', async () => {
  vi.useFakeTimers()
  const lost = Promise.resolve({ code: noAnswer, msg: '', data: undefined })
  const sent = recoverIfLost(lost, async () => !isOffline())
  $editAppInfo('networkType', 'none')
  await vi.advanceTimersByTimeAsync(5000)
  $editAppInfo('networkType', 'wifi')
  await vi.advanceTimersByTimeAsync(1000)
  expect(await sent).toMatchObject({ code: 0 })
})
