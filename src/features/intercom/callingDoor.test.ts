import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { $sdkUtil } from '@/common/sdkUtil'
import { feedback } from '@/navigation/dialogs'
import { closePages } from '@/navigation'
import { store } from '@/platform/storage'
import { openAsPage } from '@/test/page'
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

test('after the sign-in has ended during a call, the user is told that the door stays shut', async () => {
  store('userInfo', {})
  vi.stubGlobal('fetch', async () => Response.json({ code: 1028, msg: '登录已过期' }))
  await openCallingDoor({ devSn: '1700000002', relayIndex: 1 })
  expect(feedback.toast?.title).toBe('开门失败')
})

test('the result names the door if the user has hung up: they may be opening another one', async () => {
  vi.useRealTimers()
  vi.stubGlobal('fetch', async () => Response.json({ code: 0, msg: '' }))
  await openAsPage(defineComponent(() => () => h('p', 'call')))
  void openCallingDoor({ devSn: '1700000002', relayIndex: 1, doorName: '1栋大堂' })
  await closePages()
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('1栋大堂 - 开门成功'), 3000)
})
