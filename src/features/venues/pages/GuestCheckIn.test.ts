import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import * as doorProtocol from '@/common/doorProtocol'
import { feedback } from '@/navigation/dialogs'
import { openAsPage } from '@/test/page'
import GuestCheckIn from './GuestCheckIn.vue'

test.each([
  ['2099-01-01 12:00:00', 1, '蓝牙开门'],
  [new Date().toLocaleDateString('sv'), 1, '蓝牙开门'],
  [null, 1, '蓝牙开门'],
  ['2026-01-01 12:00:00', 0, '已过离店时间'],
  ['2099-01-01 12:00:00', 0, '入住时间：2098-12-31', '2098-12-31 14:00:00'],
  ['cancelled', 0, '没有找到您的预订'],
  ['unheard', 1, '蓝牙开门'],
])(
  'a guest opens the door only during their stay (end %s, %i times, “%s”)',
  async (end, times, text, accStartdatetime = undefined) => {
    const answer =
      end === 'cancelled'
        ? { code: 1, msg: '没有找到您的预订' }
        : {
            code: 0,
            data: { persEmp: { accStartdatetime, accEnddatetime: end }, devDevice: { platDeviceStock: {} } },
          }
    vi.stubGlobal('fetch', async () => (end === 'unheard' ? Response.error() : Response.json(answer)))
    const openDoor = vi.spyOn(doorProtocol, 'openDoor').mockResolvedValue({ errCode: 17, errMsg: '' })
    const stay = { devSn: '1', deviceId: '2', miniEkey: '3', phone: '13800000001', checkInStatus: '1' }
    const page = await openAsPage(GuestCheckIn, { ...stay, accEnddatetime: '2099-01-01 12:00:00' })
    await vi.waitFor(() => expect(page.text() + feedback.toast?.title).toMatch(text))
    expect(openDoor).toHaveBeenCalledTimes(times)

    // Without a network, the server's last answer still counts.
    vi.stubGlobal('fetch', async () => Response.error())
    const button = await vi.waitFor(() => page.get('.van-button:not(.van-button--loading)'))
    await button.trigger('click')
    await vi.waitFor(() => expect(button.classes()).not.toContain('van-button--loading'))
    expect(openDoor).toHaveBeenCalledTimes(times * 2)
    openDoor.mockRestore()
  },
)

test('the lock stores the guest’s card even if the phone has lost its connection', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('no connection')))
  const sendToLock = vi.spyOn(doorProtocol, 'sendToLock').mockResolvedValue({ errCode: 0, errMsg: '' })
  const stay = { devSn: '1', deviceId: '2', devKey: '00'.repeat(16), certNoEncode: 'ab', id: 'cd' }
  const times = { accStartdatetime: '2026-01-01 14:00:00', accEnddatetime: '2099-01-01 12:00:00' }
  await openAsPage(() => h(GuestCheckIn, { withCard: true }), { ...stay, ...times, checkInStatus: '1' })
  await vi.advanceTimersByTimeAsync(3000)
  expect(feedback.toast?.title).toBe('门禁授权成功')
  expect(sendToLock.mock.calls.at(-1)![1]).toEqual(
    doorProtocol.lockFrames.addGuest(stay, { ...stay, ...times }),
  )
  vi.useRealTimers()
})
