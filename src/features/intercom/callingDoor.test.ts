import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { $sdkUtil } from '@/common/sdkUtil'
import { feedback } from '@/navigation/dialogs'
import { closePages } from '@/navigation'
import { store } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { openCallingDoor } from './callingDoor'

let server: ReturnType<typeof startServer>

beforeEach(() => {
  vi.useFakeTimers()
  server = startServer('1001')
  return () => vi.useRealTimers()
})

test.each([
  ['has opened', { code: 0, msg: '' }, '开门成功', 1],
  ['is offline', { code: 5, msg: '设备不在线' }, '设备不在线', 0],
  ['doesn’t open at night', { code: -1, msg: '夜间不开门' }, '夜间不开门', 0],
  ['doesn’t respond', undefined, '网络超时', 0],
])('the user is told that the door %s', async (_, answer, text, sounds) => {
  const playSound = vi.spyOn($sdkUtil, 'openDoorAduioPlay').mockReset()
  if (answer) server.answer('openDoor', answer)
  else server.hold('openDoor')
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
  await openCallingDoor({ devSn: '1700000002', relayIndex: 1 })
  expect(feedback.toast?.title).toBe('开门失败')
})

test('the result names the door if the user has hung up: they may be opening another one', async () => {
  vi.useRealTimers()
  await openAsPage(defineComponent(() => () => h('p', 'call')))
  void openCallingDoor({ devSn: '1700000002', relayIndex: 1, doorName: '1栋大堂' })
  await closePages()
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('1栋大堂 - 开门成功'), 3000)
})
