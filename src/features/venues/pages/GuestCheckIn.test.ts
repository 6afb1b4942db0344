import { expect, test, vi } from 'vitest'
import * as doorProtocol from '@/common/doorProtocol'
import { feedback } from '@/navigation/dialogs'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import GuestCheckIn from './GuestCheckIn.vue'

test.each([
  ['2099-01-01 12:00:00', 1, '蓝牙开门'],
  [new Date().toLocaleDateString('sv'), 1, '蓝牙开门'],
  ['', 1, '蓝牙开门'],
  ['2026-01-01 12:00:00', 0, '已过离店时间'],
])('a guest opens the room until the stay ends: %s', async (accEnddatetime, times, end) => {
  startServer()
  const openDoor = vi.spyOn(doorProtocol, 'openDoor').mockResolvedValue({ errCode: 17, errMsg: '' })
  const stay = { devSn: '1', deviceId: '2', miniEkey: '3', phone: '13800000001', checkInStatus: '1' }
  const page = await openAsPage(GuestCheckIn, { ...stay, accEnddatetime })
  await vi.waitFor(() => expect(page.text() + feedback.toast?.title).toMatch(end))
  expect(openDoor).toHaveBeenCalledTimes(times)
  openDoor.mockRestore()
})
