import { beforeEach, expect, test, vi } from 'vitest'
import { readStored, removeStored, store } from '@/platform/storage'
import { $editUserInfo, $removeUserInfo } from '@/records'
import { startServer } from '@/test/server'
import type { Reply } from '../../../server/reply'
import { addBluetoothOpenDoorRecord, filterOpenDoorType, type OpenRecord } from './openRecords'

const row = (number: string): OpenRecord => ({ devSn: '1', eventType: 0, eventTime: '', number })
const [x, y, z] = ['X', 'Y', 'Z'].map(row) as [OpenRecord, OpenRecord, OpenRecord]
const queue = () => readStored('notUploadedRecord')

let server: ReturnType<typeof startServer>
const uploads: string[] = []
const upload = vi.fn<() => Promise<Partial<Reply>>>()

beforeEach(() => {
  removeStored('notUploadedRecord')
  $editUserInfo('accessToken', 'token')
  uploads.length = 0
  upload.mockReset()
  server = startServer()
  server.answer('', ({ json }) => {
    uploads.push((json as OpenRecord[]).map(({ number }) => number).join())
    return upload()
  })
})

const accepted = async () => ({ code: 0 })
const refused = async () => ({ code: 1 })

test('converts a device’s opening records into the server’s form', () => {
  const date = '20240305081502'
  const rows = filterOpenDoorType(
    [
      { type: 2, result: '0', date, cardno: '77' },
      { type: 1, result: 1, date },
      { type: 4, result: 0, date },
      { type: 9, result: 2, date, identity: '88' },
      { type: 12, result: 0, date },
    ],
    { devSn: '1700000001' },
  )
  const common = { devSn: '1700000001', eventTime: '2024-03-05 08:15:02' }
  expect(rows).toEqual([
    { ...common, eventType: 0, number: '77' },
    { ...common, eventType: 79, number: '' },
    { ...common, eventType: 999, number: '' },
    { ...common, eventType: 68, number: '88' },
    common,
  ])
})

test('opening records stay on the phone until the server accepts them', async () => {
  store('notUploadedRecord', [x])
  upload.mockImplementationOnce(refused)
  await addBluetoothOpenDoorRecord([y])
  expect(queue()).toEqual([y, x])

  upload.mockRejectedValueOnce(new Error('offline'))
  await addBluetoothOpenDoorRecord([])
  expect(queue()).toEqual([y, x])

  upload.mockImplementationOnce(accepted)
  await addBluetoothOpenDoorRecord([z])
  expect(uploads).toEqual(['Y,X', 'Y,X', 'Z,Y,X'])
  expect(queue()).toEqual([])
})

test('opening records are uploaded only while their own user is signed in', async () => {
  $editUserInfo('id', '1001')
  upload.mockImplementation(refused)
  await addBluetoothOpenDoorRecord([x])
  upload.mockImplementation(accepted)
  $editUserInfo('id', '1002')
  await addBluetoothOpenDoorRecord([y])
  $editUserInfo('id', '1001')
  await addBluetoothOpenDoorRecord([z])
  expect(uploads).toEqual(['X', 'Y', 'Z,X'])
  $editUserInfo('id', undefined)
})

test('a user who signs in during another user’s upload loses no records', async () => {
  store('notUploadedRecord', [{ ...y, userId: '1002' }])
  $editUserInfo('id', '1001')
  const answer = server.hold('')
  upload.mockImplementation(accepted)
  const first = addBluetoothOpenDoorRecord([x])
  $editUserInfo('id', '1002')
  answer()
  await first
  expect(uploads).toEqual(['X', 'Y'])
  $editUserInfo('id', undefined)
})

test('records added during an upload are sent after it, and none is sent twice', async () => {
  const answer = server.hold('')
  upload.mockImplementation(accepted)
  const first = addBluetoothOpenDoorRecord([x])
  await addBluetoothOpenDoorRecord([y])
  expect(queue()).toEqual([y, x])
  answer()
  await first
  expect(uploads).toEqual(['X', 'Y'])
  expect(queue()).toEqual([])
})

test('records are sent again at the next upload if the server doesn’t answer', async () => {
  vi.useFakeTimers()
  upload.mockImplementationOnce(() => new Promise(() => {}))
  const first = addBluetoothOpenDoorRecord([x])
  await vi.advanceTimersByTimeAsync(60000)
  await first
  vi.useRealTimers()
  expect(queue()).toEqual([x])
  upload.mockImplementation(accepted)
  await addBluetoothOpenDoorRecord([y])
  expect(uploads).toEqual(['X', 'Y,X'])
})

test('after a sign-out, the app neither sends nor stores new records', async () => {
  store('notUploadedRecord', [x])
  $removeUserInfo()
  await addBluetoothOpenDoorRecord([y])
  expect(uploads).toEqual([])
  expect(queue()).toEqual([x])
})
