import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import * as images from '@/common/images'
import { feedback } from '@/navigation/dialogs'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import * as guestDoors from '../guestDoors'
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
    const server = startServer()
    server.answer('', answer)
    server.offline = end === 'unheard'
    const openDoor = vi.spyOn(guestDoors, 'openDoor').mockResolvedValue({ errCode: 17, errMsg: '' })
    const stay = { devSn: '1', deviceId: '2', miniEkey: '3', phone: '13800000001', checkInStatus: '1' }
    const page = await openAsPage(GuestCheckIn, { ...stay, accEnddatetime: '2099-01-01 12:00:00' })
    await vi.waitFor(() => expect(page.text() + feedback.toast?.title).toMatch(text))
    expect(openDoor).toHaveBeenCalledTimes(times)

    // Without a network, the server's last answer still counts.
    server.offline = true
    const button = await vi.waitFor(() => page.get('.van-button:not(.van-button--loading)'))
    await button.trigger('click')
    await vi.waitFor(() => expect(button.classes()).not.toContain('van-button--loading'))
    expect(openDoor).toHaveBeenCalledTimes(times * 2)
    openDoor.mockRestore()
  },
)

test('a guest whom the server has refused at first gets in, even if its next answer is slow', async () => {
  vi.useFakeTimers()
  const server = startServer()
  server.refuse('')
  const openDoor = vi.spyOn(guestDoors, 'openDoor').mockResolvedValue({ errCode: 0, errMsg: '' })
  const page = await openAsPage(GuestCheckIn, { devSn: '1', phone: '13800000001', checkInStatus: '1' })
  await vi.advanceTimersByTimeAsync(0)

  server.answer('', { code: 0, data: { persEmp: {}, devDevice: { platDeviceStock: {} } } })
  setTimeout(server.hold(''), 4000)
  await page.get('.van-button').trigger('click')
  await vi.advanceTimersByTimeAsync(5000)
  expect(openDoor).toHaveBeenCalledOnce()
  openDoor.mockRestore()
  vi.useRealTimers()
})

test('a lost connection to the server doesn’t hide that the door has opened', async () => {
  vi.useFakeTimers()
  const server = startServer()
  server.lose('')
  setTimeout(server.hold(''), 2500)
  const openDoor = vi.spyOn(guestDoors, 'openDoor').mockResolvedValue({ errCode: 0, errMsg: '' })
  await openAsPage(GuestCheckIn, { devSn: '1', phone: '13800000001', checkInStatus: '1' })
  await vi.advanceTimersByTimeAsync(3000)
  expect(feedback.toast?.title).toBe('开门成功')
  openDoor.mockRestore()
  vi.useRealTimers()
})

const times = { accStartdatetime: '2026-01-01 14:00:00', accEnddatetime: '2099-01-01 12:00:00' }
test.each([
  ['even if the phone has lost its connection', undefined, times],
  [
    'for whole days if the server gives no times',
    { accStartdatetime: '2026-01-02', accEnddatetime: '2098-12-31' },
    { accStartdatetime: '2026-01-02 00:00:00', accEnddatetime: '2098-12-31 23:59:59' },
  ],
])('the lock stores the guest’s card %s', async (_, newTimes, stored) => {
  vi.useFakeTimers()
  const guest = { certNoEncode: 'ab', id: 'cd' }
  const answer = { code: 0, data: { persEmp: { ...guest, ...newTimes }, devDevice: { platDeviceStock: {} } } }
  const server = startServer()
  server.answer('', answer)
  server.offline = !newTimes
  const sendToLock = vi.spyOn(guestDoors, 'sendToLock').mockResolvedValue({ errCode: 0, errMsg: '' })
  const lock = { deviceId: '2', devKey: '00'.repeat(16) }
  const stay = { ...lock, ...guest, ...times, devSn: '1', checkInStatus: '1' }
  await openAsPage(() => h(GuestCheckIn, { withCard: true }), stay)
  await vi.advanceTimersByTimeAsync(3000)
  expect(feedback.toast?.title).toBe('门禁授权成功')
  expect(sendToLock.mock.calls.at(-1)![1]).toEqual(
    guestDoors.lockFrames.addGuest(lock, { ...guest, ...stored }),
  )
  vi.useRealTimers()
})

test('the guest is told if the lock can’t store their card because its data is incomplete', async () => {
  vi.useFakeTimers()
  startServer().offline = true
  vi.spyOn(guestDoors, 'sendToLock').mockRejectedValue(new TypeError())
  await openAsPage(() => h(GuestCheckIn, { withCard: true }), { ...times, devSn: '1', checkInStatus: '1' })
  await vi.advanceTimersByTimeAsync(3000)
  expect(feedback.toast?.title).toBe('门禁授权失败')
  vi.useRealTimers()
})

test.each([
  ['44030019950712004X', '44030019950712004x'],
  ['44030019950712004x', '44030019950712004X'],
])('a guest whose ID number is stored as %s may type %s', async (certNo, typed) => {
  startServer().answer('', { code: 0 })
  vi.spyOn(images, '$chooseImage').mockResolvedValue({ imagePath: '/face.jpg', imageBase64: 'AA' })
  const page = await openAsPage(GuestCheckIn, { certNo, devSn: '1', phone: '13800000001' })
  await page.get('input').setValue(typed)
  await page.get('.photo').trigger('click')
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('身份核验成功'))
})
