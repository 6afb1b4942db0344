import { beforeEach, expect, test } from 'vitest'
import { $editUserInfo } from '@/records'
import { startServer } from '@/test/server'
import { lastInput, reserve } from './reservations'

beforeEach(() => {
  startServer('1001')
})

test('the reservation form starts with the user’s own last entries, even if they were refused', async () => {
  const input = {
    carNo: '粤B12345',
    lot: 'B1',
    userPhone: '13800000001',
    isAutoStart: true,
    isAutoStop: false,
  }
  const { code } = await reserve(
    'own',
    input,
    { devSn: 'none' },
    '2030-01-01 09:00:00',
    '2030-01-01 09:59:59',
  )
  expect(code).not.toBe(0)
  expect(lastInput()).toEqual(input)
  $editUserInfo('id', '1002')
  expect(lastInput()).toEqual({ carNo: '', lot: '', userPhone: '', isAutoStart: false, isAutoStop: false })
})
