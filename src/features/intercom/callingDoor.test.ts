import { beforeEach, expect, test, vi } from 'vitest'
import { $sdkUtil } from '@/common/sdkUtil'
import { feedback } from '@/navigation/dialogs'
import { store } from '@/platform/storage'
import { openCallingDoor } from './callingDoor'

beforeEach(() => {
  vi.useFakeTimers()
  store('userInfo', { accessToken: 'token' })
  return () => vi.useRealTimers()
})

test.each([
  ['has opened', () => Response.json({ code: 0, msg: '' }), '开门成功', 1],
  ['is offline', () => Response.json({ code: 5, msg: '设备不在线' }), '设备不在线', 0],
  ['doesn’t open at night', () => Response.json({ code: -1, msg: '夜间不开门' }), '夜间不开门', 0],
  ['doesn’t respond', () => new Promise<Response>(() => {}), '网络超时', 0],
])('the user is told that the door %s', async (_, answer, text, sounds) => {
  const playSound = vi.spyOn($sdkUtil, 'openDoorAduioPlay').mockReset()
  vi.stubGlobal('fetch', async () => answer())
  const toasts: (string | undefined)[] = []
  void openCallingDoor({ devSn: '1700000002', relayIndex: 2 })
  for (let time = 0; time < 3100; time += 100) {
    await vi.advanceTimersByTimeAsync(100)
    toasts.push(feedback.toast?.title)
  }
  expect(toasts).toContain(text)
  expect(toasts.includes('开门成功')).toBe(sounds === 1)
  expect(playSound).toHaveBeenCalledTimes(sounds)
})
