import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import * as images from '@/common/images'
import { feedback } from '@/navigation/dialogs'
import { openAsPage } from '@/test/page'
import * as guestDoors from '../guestDoors'
import GuestCheckIn from './GuestCheckIn.vue'

const times = { accStartdatetime: '2026-01-01 14:00:00', accEnddatetime: '2099-01-01 12:00:00' }

test.each([
  [times, 1, '开门成功'],
  [{}, 1, '开门成功'],
  [{ accEnddatetime: '2026-01-01 12:00:00' }, 0, '已过离店时间'],
  [{ ...times, accStartdatetime: '2098-12-31 14:00:00' }, 0, '入住时间：2098-12-31 14:00:00'],
])('a guest opens the door only during their stay (%o, %i times, “%s”)', async (stay, openings, text) => {
  feedback.toast = null
  vi.stubGlobal('fetch', async () => Response.error())
  const openDoor = vi.spyOn(guestDoors, 'openDoor').mockResolvedValue({ errCode: 0, errMsg: '' })
  await openAsPage(GuestCheckIn, { ...stay, devSn: '1', phone: '13800000001', checkInStatus: '1' })
  await vi.waitFor(() => expect(feedback.toast?.title).toBe(text))
  expect(openDoor).toHaveBeenCalledTimes(openings)
  openDoor.mockRestore()
})

test('the lock stores the guest’s card even if the phone has lost its connection', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', async () => Response.error())
  const sendToLock = vi.spyOn(guestDoors, 'sendToLock').mockResolvedValue({ errCode: 0, errMsg: '' })
  const lock = { deviceId: '2', devKey: '00'.repeat(16) }
  const guest = { certNoEncode: 'ab', id: 'cd', ...times }
  const stay = { ...lock, ...guest, devSn: '1', checkInStatus: '1' }
  await openAsPage(() => h(GuestCheckIn, { withCard: true }), stay)
  await vi.advanceTimersByTimeAsync(3000)
  expect(feedback.toast?.title).toBe('门禁授权成功')
  expect(sendToLock.mock.calls.at(-1)![1]).toEqual(guestDoors.lockFrames.addGuest(lock, guest))
  vi.useRealTimers()
})

test('the guest is told if the lock can’t store their card because its data is incomplete', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', async () => Response.error())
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
  vi.stubGlobal('fetch', async () => Response.json({ code: 0 }))
  vi.spyOn(images, '$chooseImage').mockResolvedValue({ imagePath: '/face.jpg', imageBase64: 'AA' })
  const page = await openAsPage(GuestCheckIn, { certNo, devSn: '1', phone: '13800000001' })
  await page.get('input').setValue(typed)
  await page.get('.photo').trigger('click')
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('身份核验成功'))
})
