import { afterEach, expect, test, vi } from 'vitest'
import { uniEnvConfigParams } from '@/settings'
import { $showLog, debugLog, log } from './log'

const line = vi.spyOn(console, 'log').mockImplementation(() => {})
afterEach(() => {
  line.mockClear()
  vi.useRealTimers()
})

test.each([
  [() => $showLog('result', 'ok', 'login'), '【2024-03-01 09:05:03 login】result: ok'],
  [() => $showLog('result', ''), '【2024-03-01 09:05:03】result'],
  [() => $showLog('result', 0), '【2024-03-01 09:05:03】result: 0'],
  [() => log('communityId', 5, undefined, 1), '【App开发环境】communityId: 5'],
  [() => log('communityId', undefined, 'x'), '【App（x）】communityId: '],
])('writes the log line $1', (write, text) => {
  vi.useFakeTimers({ now: new Date(2024, 2, 1, 9, 5, 3) })
  write()
  expect(line).toHaveBeenCalledWith(text)
})

test('debug lines appear only while the setting `isDebug` is on', () => {
  const settings = uniEnvConfigParams as { isDebug: boolean }
  debugLog('a')
  settings.isDebug = false
  debugLog('b')
  settings.isDebug = true
  expect(line).toHaveBeenCalledOnce()
})
